import { useLocalSearchParams } from 'expo-router';
import Bug from 'lucide-react-native/icons/bug';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import Send from 'lucide-react-native/icons/send';
import { useEffect, useEffectEvent, useState } from 'react';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useKeepPageOpen } from '@/components/navigation/useKeepPageOpen';
import { useLeaveGuard } from '@/components/navigation/useLeaveGuard';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { FormScroll } from '@/components/ui/FormScroll';
import { Notice } from '@/components/ui/Notice';
import { PageHeader } from '@/components/ui/PageHeader';
import { PickedFiles } from '@/components/ui/PickedFiles';
import { Section } from '@/components/ui/Section';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { apiErrorMessage } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import { confirm } from '@/lib/confirm';
import { MAX_DESCRIPTION_LENGTH, SCREENSHOTS, sendReport } from '@/lib/tools/report';
import {
  createReportDraft,
  forgetReport,
  isWorthKeeping,
  keepReport,
  keptReport,
  placeOf,
} from '@/lib/tools/reportDraft';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { photos } from '@/platform/photos';
import { ReportType } from './ReportType';

const WORDS = {
  issue: {
    label: 'What went wrong?',
    spoken: 'Issue description',
    placeholder: 'What were you doing, and what happened?',
    send: 'Send bug report',
  },
  idea: {
    label: 'What is your idea?',
    spoken: 'Idea description',
    placeholder: 'What would make Scarrowden better?',
    send: 'Send idea',
  },
} as const;

const goBack = () => navigation.back('/(tabs)');

const askDiscard = () =>
  confirm({
    title: 'Discard this feedback?',
    message: 'Your unsent description and screenshots will be lost.',
    yes: 'Discard feedback',
    no: 'Keep editing',
    isDestructive: true,
  });

const askReplace = () =>
  confirm({
    title: 'Start a new report?',
    message:
      'You already have unsent feedback. You can keep editing it or replace it with this page-specific report.',
    yes: 'Start new report',
    no: 'Keep current draft',
    isDestructive: true,
  });

/** A form for bug reports and ideas. */
export function BugReportScreen() {
  const params = useLocalSearchParams();
  const [draft, setDraft] = useState(() => keptReport() ?? createReportDraft(params));
  const { screenshots } = draft;
  const report = useStore(draft.store);
  const { type, description } = report;
  const { files, isChoosing, isLocked: isSending } = useStore(screenshots.store);
  const [message, setMessage] = useState('');
  const [isSent, setSent] = useState(false);
  useEffect(() => keepReport(draft), [draft]);

  /** Asks which report the user wants to write, if they started the kept one in another place. */
  const chooseReport = useEffectEvent(async () => {
    const place = placeOf(params);
    if (report.place === place) return;
    // If the user keeps the earlier report, opening the form here again asks nothing more.
    draft.store.setState({ place });
    if (!(await askReplace())) return;
    forgetReport(draft);
    setDraft(createReportDraft(params));
  });
  useEffect(() => void chooseReport(), []);

  async function discard() {
    if (isSending || !(await askDiscard())) return false;
    forgetReport(draft);
    return true;
  }
  useLeaveGuard(!isSent && (isSending || isWorthKeeping(report, files)), discard, {
    asksOnlyInFront: true,
    asksWhenSessionEnds: true,
  });
  useKeepPageOpen(isSending);

  async function chooseImages() {
    setMessage('');
    await screenshots
      .choose((max) => photos.pick({ max }))
      .then((refused) => {
        if (!refused?.tooLarge.length) return;
        setMessage('One or more screenshots were larger than 20 MB and were not added.');
      })
      .catch(() => setMessage('The photo library could not be opened. Please try again.'));
  }

  async function send() {
    setMessage('');
    try {
      await sendReport(screenshots, report, draft.keys);
      forgetReport(draft);
      setSent(true);
    } catch (error) {
      if (isCancelled(error)) return;
      setMessage(apiErrorMessage(error, 'Your report could not be sent. Please try again.'));
    }
  }

  const { send: sendLabel, ...field } = WORDS[type];
  return (
    <FontScaleLimit value={1.5}>
      <KeyboardAvoidingView behavior="padding" style={styles.screen}>
        <PageHeader
          icon={<Bug size={20} color={colours.error} />}
          title="Scarrowden Feedback"
          onBack={goBack}
        />
        {isSent ? (
          <View role="alert" style={styles.thanks}>
            <EmptyState
              Icon={CircleCheck}
              title="Thank you for reporting this"
              text="Your report is private and has reached the Scarrowden team. It helps us make Scarrowden safer and more reliable for everyone."
              button={<Button label="Done" spoken="Finish bug report" onPress={goBack} />}
            />
          </View>
        ) : (
          <FormScroll isLocked={isSending} contentContainerStyle={styles.form}>
            <View style={styles.start}>
              <Text role="heading" style={styles.title}>
                Help us improve Scarrowden
              </Text>
              <Text style={styles.text}>
                Thank you for reporting anything that does not look or work as expected.
              </Text>
              <ReportType chosen={type} onChoose={(next) => draft.store.setState({ type: next })} />
            </View>
            <TextField
              {...field}
              multiline
              isLong
              showsCount
              maxLength={MAX_DESCRIPTION_LENGTH}
              value={description}
              onChangeText={(text) => {
                setMessage('');
                draft.store.setState({ description: text });
              }}
            />
            <Section
              isField
              title="Screenshots"
              text={`Optional · up to ${SCREENSHOTS.max}`}
              action={
                files.length < SCREENSHOTS.max && (
                  <Button
                    kind="quiet"
                    size="small"
                    Icon={ImagePlus}
                    label="Add"
                    spoken="Add screenshots"
                    disabled={isChoosing}
                    onPress={chooseImages}
                  />
                )
              }
            >
              {files.length > 0 && <PickedFiles list={screenshots} noun="screenshot" />}
            </Section>
            {message !== '' && <Notice kind="error" text={message} />}
            <Button
              Icon={Send}
              label={isSending ? 'Sending…' : 'Send to Scarrowden'}
              spoken={sendLabel}
              isBusy={isSending}
              disabled={description.trim() === '' && files.length === 0}
              onPress={send}
            />
            <Text style={styles.note}>Reports and screenshots are private to the Scarrowden team.</Text>
          </FormScroll>
        )}
      </KeyboardAvoidingView>
    </FontScaleLimit>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  thanks: { flex: 1 },
  form: { gap: 22, padding: 16, paddingBottom: 40 },
  start: { gap: 10 },
  title: { color: colours.text, fontSize: 18, fontWeight: '800', letterSpacing: -0.2 },
  text: { marginTop: -4, color: colours.muted, fontSize: 14, lineHeight: 20 },
  note: { marginTop: -10, color: colours.muted, fontSize: 14, textAlign: 'center' },
});
