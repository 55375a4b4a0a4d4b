import AlignLeft from 'lucide-react-native/icons/align-left';
import Check from 'lucide-react-native/icons/check';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import Pencil from 'lucide-react-native/icons/pencil';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { Button } from '@/components/ui/Button';
import { IconTile } from '@/components/ui/IconTile';
import { LabelledValue } from '@/components/ui/LabelledValue';
import { PhotoPreview } from '@/components/ui/PhotoPreview';
import { Text, TextInput } from '@/components/ui/Text';
import { defaultActivityName } from '@/lib/recording/activityTable';
import { newDraftName, savedName, shownName, withSuggestion } from '@/lib/recording/draftName';
import { formatClimb, formatDescent, formatDuration, formatLongDistance } from '@/lib/recording/figureTexts';
import { CHARCOAL, colours } from '@/lib/ui/theme';
import { locationStore } from '@/tasks/locationStore';
import { scheduleRecordingCheckpoint } from '@/tasks/recordingPersistence';
import { ActivityTypeQuestion } from './ActivityTypeQuestion';
import { PhotoStrip } from './PhotoStrip';
import { PrivacySwitch } from './PrivacySwitch';
import { SaveField } from './SaveField';
import { TrackPreviewMap } from './TrackPreviewMap';
import { useActivityPhotos } from './useActivityPhotos';
import type { SummaryPhaseProps } from './viewTypes';

/** How often the walk is offered to be written to disk. That happens every ten seconds at most. */
const KEEP_INTERVAL_MS = 2000;

/** Mounted only while the sheet is open. What the user enters is kept with the walk. */
export function SaveForm(props: SummaryPhaseProps) {
  const { selectedType, points, elapsedSec, saving } = props;
  const isUndecided = props.activityTypeKey === 'unknown';
  const draftName = props.suggestedName || defaultActivityName(selectedType);
  const [walkId] = useState(() => locationStore.recoverySessionId);
  const [unsent] = useState(() => locationStore.unsentForm);
  const [nameBefore, setName] = useState(() => ({
    ...newDraftName(draftName, selectedType.label),
    typed: unsent?.nameEdited ? unsent.name : null,
  }));
  const name = withSuggestion(nameBefore, draftName, selectedType.label);
  if (name !== nameBefore) setName(name);
  const [journal, setJournal] = useState(unsent?.journal ?? '');
  // Undefined until the user decides. Until then the account's default counts, which may arrive late.
  const [chosenPrivate, setChosenPrivate] = useState(unsent?.privacyChosen ? unsent.isPrivate : undefined);
  const isPrivate = chosenPrivate ?? props.defaultPrivate;
  const photos = useActivityPhotos(points[0]?.time ?? Date.now() - elapsedSec * 1000, unsent?.photos);
  const [previewed, setPreviewed] = useState<string | null>(null);
  const form = {
    name: savedName(name),
    isPrivate,
    privacyChosen: chosenPrivate !== undefined,
    journal,
    photos: photos.added,
    nameEdited: name.typed !== null,
  };
  useEffect(() => {
    // This walk may have been saved by now, and another may have replaced it.
    if (locationStore.recoverySessionId === walkId) locationStore.unsentForm = form;
  });
  useEffect(() => {
    // The battery may die or the page be reloaded while the user is still writing.
    const timer = setInterval(scheduleRecordingCheckpoint, KEEP_INTERVAL_MS);
    return () => {
      clearInterval(timer);
      scheduleRecordingCheckpoint(true);
    };
  }, []);
  useEffect(() => {
    // Don't wait with these: after a reload, a private walk must not be public again.
    if (chosenPrivate !== undefined || photos.added.length > 0) scheduleRecordingCheckpoint(true);
  }, [chosenPrivate, photos.added]);

  return (
    <>
      <View style={styles.fields}>
        <View style={styles.header}>
          <IconTile Icon={ACTIVITY_TYPE_ICONS[selectedType.key]} colour={selectedType.color} />
          <View style={styles.titles}>
            <Text style={styles.caption}>Activity Complete</Text>
            <Text role="heading" style={styles.title}>
              {isUndecided ? 'Choose activity type' : selectedType.label}
            </Text>
          </View>
        </View>
        {isUndecided && <ActivityTypeQuestion onActivityTypeChange={props.setActivityTypeKey} />}
        {points.length >= 2 && (
          <TrackPreviewMap points={points} color={selectedType.color} token={props.token} />
        )}
        <View style={styles.figures}>
          <LabelledValue label="Distance" value={formatLongDistance(props.distanceM)} colour={colours.mint} />
          <LabelledValue label="Time" value={formatDuration(elapsedSec)} colour={colours.sky} />
          <LabelledValue label="Ascent" value={formatClimb(props.elevationGainM)} colour={colours.lime} />
          <LabelledValue label="Descent" value={formatDescent(props.elevationLossM)} colour={colours.rose} />
        </View>

        <SaveField Icon={Pencil} label="Activity Name">
          <TextInput
            aria-label="Activity name"
            placeholder="Name your activity…"
            maxLength={200}
            returnKeyType="done"
            value={shownName(name)}
            onChangeText={(typed) => setName({ ...name, typed })}
            style={styles.input}
          />
        </SaveField>
        <SaveField Icon={AlignLeft} label="Journal Entry">
          <TextInput
            aria-label="Activity journal"
            placeholder="How did it go? Add notes, highlights or thoughts…"
            maxLength={10_000}
            multiline
            value={journal}
            onChangeText={setJournal}
            style={[styles.input, styles.journal]}
          />
        </SaveField>
        <SaveField
          Icon={ImagePlus}
          label={photos.added.length > 0 ? `Photos (${photos.added.length})` : 'Photos'}
          note={photos.suggested.length > 0 ? `• ${photos.suggested.length} suggested` : undefined}
        >
          {photos.areMissing && (
            <Text look="small">Some photos are no longer on this device. Please add them again.</Text>
          )}
          <PhotoStrip photos={photos} onPreview={setPreviewed} />
        </SaveField>
        <PrivacySwitch isPrivate={isPrivate} onChange={setChosenPrivate} />
      </View>

      <Button
        size="large"
        label={saving ? 'Saving…' : 'Post Activity'}
        spoken={isUndecided ? 'Choose an activity type before posting' : 'Post activity'}
        Icon={Check}
        isBusy={saving}
        disabled={isUndecided || photos.isAwaited}
        onPress={() => props.saveActivity(form)}
      />
      <Button
        size="large"
        kind="quiet"
        colour={colours.error}
        label="Discard Activity"
        onPress={() => props.confirmDiscard()}
      />
      <PhotoPreview photo={previewed} onClose={() => setPreviewed(null)} />
    </>
  );
}

const styles = StyleSheet.create({
  fields: { gap: 16 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  titles: { flex: 1 },
  caption: { color: colours.good, fontSize: 14, fontWeight: '700' },
  title: { color: colours.text, fontSize: 24, fontWeight: '800' },
  figures: { flexDirection: 'row', gap: 6 },
  input: {
    minHeight: 52,
    paddingHorizontal: 14,
    paddingVertical: 12,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: '#475569',
    backgroundColor: CHARCOAL,
    color: colours.text,
    fontSize: 17,
  },
  journal: { minHeight: 90, textAlignVertical: 'top' },
});
