import BookOpen from 'lucide-react-native/icons/book-open';
import Globe from 'lucide-react-native/icons/globe';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import Lock from 'lucide-react-native/icons/lock';
import Upload from 'lucide-react-native/icons/upload';
import { useEffect, useState } from 'react';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { useKeepPageOpen } from '@/components/navigation/useKeepPageOpen';
import { useLeaveGuard } from '@/components/navigation/useLeaveGuard';
import { useRunWhenFocused } from '@/components/navigation/useRunWhenFocused';
import { Button } from '@/components/ui/Button';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { FieldLabel } from '@/components/ui/FieldLabel';
import { FormScroll } from '@/components/ui/FormScroll';
import { PageHeader } from '@/components/ui/PageHeader';
import { PickedFiles } from '@/components/ui/PickedFiles';
import { Section } from '@/components/ui/Section';
import { FontScaleLimit } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { activityTypeColor, activityTypeLabel } from '@/lib/activityTypes';
import { normalisePersonResults } from '@/lib/api/members';
import { confirm } from '@/lib/confirm';
import { MAX_ACTIVITY_MEDIA_BATCH } from '@/lib/files/limits';
import { hasContent, JOURNAL_TYPES } from '@/lib/imports/journalEntry';
import { createJournalForm, type JournalForm } from '@/lib/imports/journalForm';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { FellsSection } from './FellsSection';
import { PeoplePicker } from './PeoplePicker';
import { PlaceSection } from './PlaceSection';
import { RouteFileSection } from './RouteFileSection';
import { StravaPickerModal } from './StravaPickerModal';
import { usePhotoPicker } from './usePhotoPicker';

const askDiscard = () =>
  confirm({
    title: 'Discard this upload?',
    message: 'Your title, journal, route, photos, fells and other changes will be lost.',
    yes: 'Discard upload',
    no: 'Keep editing',
    isDestructive: true,
  });

/** Adds a day out that this app didn't record: a file from elsewhere, or a journal entry. */
export function JournalEntryScreen() {
  const [form] = useState(createJournalForm);
  const { entry, accountPrivacy, isSaving, isSaved } = useStore(form.store);
  const files = useStore(form.file.store, (state) => state.files);
  const pictures = useStore(form.photos.store, (state) => state.files);

  useEffect(() => {
    void form.askPrivacy();
    form.file.open();
    form.photos.open();
    return () => {
      form.file.close();
      form.photos.close();
    };
  }, [form]);

  const isChanged = hasContent(entry) || entry.isPrivate !== accountPrivacy;
  const isHeld = !isSaved && (isSaving || isChanged || files.length + pictures.length > 0);
  useLeaveGuard(
    isHeld,
    async () => {
      await form.settled();
      return form.store.getState().isSaved || askDiscard();
    },
    { asksWhenSessionEnds: true },
  );
  useKeepPageOpen(isSaving);
  const leave = useRunWhenFocused();
  const [showsStrava, setShowsStrava] = useState(false);

  async function submit() {
    form.submit();
    await form.settled();
    if (form.store.getState().isSaved) leave(() => navigation.back('/mytrails'));
  }

  const hasFile = files.length > 0;
  // Counts as private until the account's default is known, so that nothing is published by mistake.
  const isPrivate = entry.isPrivate !== false;
  const isReady = entry.isPrivate !== null;
  return (
    <FontScaleLimit value={1.5}>
      <KeyboardAvoidingView behavior="padding" style={styles.screen}>
        <PageHeader
          icon={<Upload size={20} color={colours.leaf} />}
          title="Upload"
          subtitle="Add the details from your day"
          backLabel="Back"
          onBack={() => navigation.back('/mytrails')}
        />
        <FormScroll isLocked={isSaving} contentContainerStyle={styles.form}>
          <RouteFileSection form={form} onOpenStrava={() => setShowsStrava(true)} />
          <Section isField title="Activity type">
            <ChipRow label="Activity type">
              {JOURNAL_TYPES.map((type) => (
                <Chip
                  key={type}
                  label={activityTypeLabel(type)}
                  Icon={ACTIVITY_TYPE_ICONS[type]}
                  colour={activityTypeColor(type)}
                  isOn={type === entry.activityType}
                  onPress={() => form.change({ activityType: type })}
                />
              ))}
            </ChipRow>
          </Section>
          <TextField
            label="Title (optional)"
            spoken="Journal entry title"
            placeholder="Give your entry a title…"
            maxLength={200}
            value={entry.title}
            onChangeText={form.setTitle}
          />
          <TextField
            label={`Description / Journal ${hasFile ? '(optional)' : '*'}`}
            spoken="Journal entry description"
            placeholder={hasFile ? 'Add notes about this activity…' : 'Write about your day in the hills…'}
            multiline
            maxLength={10_000}
            value={entry.body}
            onChangeText={(body) => form.change({ body })}
          />
          <View style={styles.row}>
            <View style={styles.date}>
              <TextField
                label="Date"
                placeholder="YYYY-MM-DD"
                hasMinus
                autoCorrect={false}
                maxLength={10}
                note="Year, month and day"
                value={entry.date}
                onChangeText={(date) => form.change({ date })}
              />
            </View>
            <View style={styles.privacy}>
              <FieldLabel text="Privacy" />
              <Button
                kind="outline"
                Icon={isPrivate ? Lock : Globe}
                label={isPrivate ? 'Private' : 'Public'}
                spoken={isPrivate ? 'Privacy, private' : 'Privacy, public'}
                disabled={!isReady}
                onPress={() => form.change({ isPrivate: !isPrivate })}
              />
            </View>
          </View>
          <PhotosSection form={form} />
          <PlaceSection form={form} place={entry.place} />
          <FellsSection form={form} fells={entry.fells} />
          <Section isField title="Invite People (optional — they choose whether to join)">
            <PeoplePicker
              label="Search people to invite"
              path="/users/search?q={text}&limit=5"
              read={normalisePersonResults}
              waitMs={0}
              people={entry.people}
              onChange={(people) => form.change({ people })}
            />
          </Section>
          <Button
            size="large"
            Icon={hasFile ? Upload : BookOpen}
            label={hasFile ? 'Upload Activity' : 'Post Journal Entry'}
            spoken={hasFile ? 'Upload activity' : 'Post journal entry'}
            isBusy={isSaving}
            disabled={!isReady || (!hasFile && !entry.body.trim())}
            onPress={submit}
          />
        </FormScroll>
      </KeyboardAvoidingView>
      <StravaPickerModal visible={showsStrava} onClose={() => setShowsStrava(false)} />
    </FontScaleLimit>
  );
}

function PhotosSection({ form }: { form: JournalForm }) {
  const { files, isLocked } = useStore(form.photos.store);
  const gallery = usePhotoPicker(form.photos, 'photo');
  return (
    <Section isField title="Photos (optional)">
      {files.length > 0 && <PickedFiles list={form.photos} noun="photo" />}
      <Button
        kind="outline"
        Icon={ImagePlus}
        label="Tap to add photos"
        spoken="Add photos"
        isBusy={gallery.isBusy}
        disabled={isLocked || files.length >= MAX_ACTIVITY_MEDIA_BATCH}
        onPress={gallery.pick}
      />
    </Section>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  form: { gap: 22, padding: 16, paddingBottom: 48 },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  // Room for the whole date, also with large text on a small phone.
  date: { flexGrow: 1, flexBasis: 150 },
  privacy: { minWidth: 120, gap: 7 },
});
