import { useLocalSearchParams } from 'expo-router';
import Bug from 'lucide-react-native/icons/bug';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import Send from 'lucide-react-native/icons/send';
import { useState } from 'react';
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
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { confirm } from '@/lib/confirm';
import { usePickedFiles } from '@/lib/files/usePickedFiles';
import { firstParam } from '@/lib/navigation/params';
import {
  type FeedbackReport,
  MAX_DESCRIPTION_LENGTH,
  reportedPage,
  SCREENSHOTS,
  sendReport,
} from '@/lib/tools/report';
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

/** A form for bug reports and ideas. */
export function BugReportScreen() {
  const { prefill, from, pagePath } = useLocalSearchParams();
  const screenshots = usePickedFiles<string>(SCREENSHOTS);
  const { files, isChoosing, isLocked: isSending } = useStore(screenshots.store);
  const [keys] = useState(createIdempotencyKeys);
  const [openedAt] = useState(() => new Date().toISOString());
  const [type, setType] = useState<FeedbackReport['type']>('issue');
  const [prefilled] = useState(() => firstParam(prefill).slice(0, MAX_DESCRIPTION_LENGTH));
  const [description, setDescription] = useState(prefilled);
  const [message, setMessage] = useState('');
  const [isSent, setSent] = useState(false);

  const hasContent = description.trim() !== '' || files.length > 0;
  // A prefilled text alone isn't worth a warning before the user leaves.
  const isDraft = hasContent && (description !== prefilled || files.length > 0);
  useLeaveGuard(!isSent && (isSending || isDraft), async () => !isSending && (await askDiscard()));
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
    const pageUrl = reportedPage(firstParam(pagePath), firstParam(from));
    try {
      await sendReport(screenshots, { type, description, pageUrl, openedAt }, keys);
      setSent(true);
    } catch (error) {
      setMessage(apiErrorMessage(error, 'Your report could not be sent. Please try again.'));
    }
  }

  const { send: sendLabel, ...field } = WORDS[type];
  return (
    <FontScaleLimit value={1.5}>
      <KeyboardAvoidingView behavior="padding" style={styles.screen}>
        <PageHeader
          title="Scarrowden Feedback"
          badge={<Bug size={20} color={colours.error} />}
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
              <ReportType chosen={type} onChoose={setType} />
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
                setDescription(text);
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
              disabled={!hasContent}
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
