import Check from 'lucide-react-native/icons/check';
import Globe from 'lucide-react-native/icons/globe';
import Lock from 'lucide-react-native/icons/lock';
import { type ReactNode, useEffect, useState } from 'react';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { ActivityTrackMap } from '@/components/maps/ActivityTrackMap';
import { Button } from '@/components/ui/Button';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { FormScroll } from '@/components/ui/FormScroll';
import { Section } from '@/components/ui/Section';
import { Segments } from '@/components/ui/Segments';
import { StatTile } from '@/components/ui/StatTile';
import { TextField } from '@/components/ui/TextField';
import { pendingPhotosText } from '@/lib/activities/pendingPhotos';
import { activityTypeColor, activityTypeLabel, EDITABLE_ACTIVITY_TYPE_KEYS } from '@/lib/activityTypes';
import { MAX_ACTIVITY_MEDIA_BATCH, MAX_ACTIVITY_MEDIA_BYTES } from '@/lib/files/limits';
import { usePickedFiles } from '@/lib/files/usePickedFiles';
import type { ImportedActivity } from '@/lib/imports/imported';
import { type ReviewDraft, saveReviewed } from '@/lib/imports/review';
import { useSession } from '@/lib/session/useSession';
import { countWithNoun, formatDistance, formatDuration, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { dialog } from '@/platform/dialog';
import { PeoplePicker } from './PeoplePicker';
import { ReviewMedia } from './ReviewMedia';
import type { AccountPrivacy } from './StravaImportModal';

const MEDIA = { max: MAX_ACTIVITY_MEDIA_BATCH, maxBytes: MAX_ACTIVITY_MEDIA_BYTES };

const VISIBILITIES = [
  { key: 'public', label: 'Public', Icon: Globe },
  { key: 'private', label: 'Private', Icon: Lock },
] as const;

interface Props {
  activity: ImportedActivity;
  start: ReviewDraft;
  privacy: AccountPrivacy;
  /** The form is locked, by its save or by another action. */
  isBusy: boolean;
  isSaving: boolean;
  save: (send: () => Promise<void>) => void;
  onType: (activityType: string) => void;
  /** Called with whether the form has unsaved changes. */
  onDirtyChange: (isChanged: boolean) => void;
  onSkip: () => void;
  onSaved: (draft: ReviewDraft) => void;
  /** Shown above the buttons. */
  children: ReactNode;
}

/** The form for reviewing one imported activity. */
export function ReviewForm({ activity, start, privacy, isBusy, isSaving, onDirtyChange, ...props }: Props) {
  const { bottom } = useSafeAreaInsets();
  const session = useSession();
  const [first] = useState(start);
  const [draft, setDraft] = useState(first);
  const files = usePickedFiles(MEDIA);
  const picked = useStore(files.store, (state) => state.files);
  const isChanged = draft !== first || picked.length > 0;
  useEffect(() => onDirtyChange(isChanged), [onDirtyChange, isChanged]);
  const change = (part: Partial<ReviewDraft>) => setDraft((before) => ({ ...before, ...part }));
  const isPrivate = draft.isPrivate ?? privacy.isPrivate ?? true;

  async function send() {
    // Wait for the account's default, so that the walk isn't published by mistake.
    const chosen = draft.isPrivate ?? (await privacy.answer);
    // Uploaded photos leave the list one by one. Don't suggest them again.
    const addedPhotos = [...draft.addedPhotos, ...picked.map(({ uri }) => uri)];
    change({ addedPhotos });
    const lost = await saveReviewed(activity, draft, chosen, files, start.journal).catch((error) => {
      change({ addedPhotos: draft.addedPhotos });
      throw error;
    });
    if (lost.photos > 0) {
      await dialog.tell(
        'Activity saved; some photos failed',
        `${countWithNoun(lost.photos, 'selected photo')} could not be uploaded. You can add them from the activity later.`,
      );
    }
    if (lost.pendingPhotos > 0) {
      await dialog.tell('Activity saved; photos not uploaded yet', pendingPhotosText(lost.pendingPhotos));
    }
    if (lost.invitations > 0) {
      await dialog.tell(
        'Activity saved; some invitations failed',
        `${countWithNoun(lost.invitations, 'participant invitation')} could not be sent. You can add them from the activity later.`,
      );
    }
    props.onSaved({
      ...draft,
      name: draft.name.trim() || activity.name,
      isPrivate: chosen,
      people: [],
      addedPhotos,
    });
  }

  return (
    <KeyboardAvoidingView behavior="padding" style={styles.fill}>
      <FormScroll isLocked={isBusy} style={styles.fill} contentContainerStyle={styles.form}>
        <View style={styles.figures}>
          <StatTile
            label="Distance"
            value={formatDistance(activity.distance, { m: null, decimals: 2 })}
            color={colours.leaf}
          />
          <StatTile
            label="Ascent"
            value={activity.ascent === null ? '—' : `${roundHalfUp(activity.ascent)}m`}
            color={colours.orange}
          />
          <StatTile label="Time" value={formatDuration(activity.duration)} color={colours.sky} />
        </View>
        <ActivityTrackMap
          mapPoints={activity.mapPoints}
          color="#f97316"
          height={200}
          static
          borderRadius={16}
          noMargin
          token={session?.token}
        />
        <TextField
          label="Activity Name"
          spoken="Activity name"
          placeholder="Activity name…"
          maxLength={100}
          returnKeyType="done"
          value={draft.name}
          onChangeText={(name) => change({ name })}
        />
        <Section isField title="Activity Type">
          <ChipRow label="Activity type">
            {EDITABLE_ACTIVITY_TYPE_KEYS.map((type) => (
              <Chip
                key={type}
                label={activityTypeLabel(type)}
                Icon={ACTIVITY_TYPE_ICONS[type]}
                colour={activityTypeColor(type)}
                isOn={type === draft.activityType}
                onPress={() => {
                  change({ activityType: type });
                  props.onType(type);
                }}
              />
            ))}
          </ChipRow>
        </Section>
        <TextField
          label="Journal"
          spoken="Activity journal"
          placeholder="How did it go? Add notes about the route, conditions, or how you felt…"
          multiline
          maxLength={10_000}
          value={draft.journal}
          onChangeText={(journal) => change({ journal })}
        />
        <Section isField title="Who was there?">
          <PeoplePicker
            label="Search participants by name"
            clearsOnPick="text"
            people={draft.people}
            onChange={(people) => change({ people })}
          />
        </Section>
        <ReviewMedia activity={activity} files={files} added={draft.addedPhotos} />
        <Section isField title="Visibility">
          <Segments
            setting="Visibility"
            options={VISIBILITIES}
            chosen={isPrivate ? 'private' : 'public'}
            onChoose={(key) => change({ isPrivate: key === 'private' })}
          />
        </Section>
      </FormScroll>
      <View style={[styles.footer, { paddingBottom: bottom + 12 }]}>
        {props.children}
        <View style={styles.buttons}>
          <Button kind="quiet" label="Skip" disabled={isBusy} onPress={props.onSkip} style={styles.skip} />
          <Button
            Icon={Check}
            label={isSaving ? 'Saving…' : 'Save Activity'}
            isBusy={isSaving}
            disabled={isBusy}
            onPress={() => props.save(send)}
            style={styles.fill}
          />
        </View>
      </View>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  form: { gap: 20, padding: 16 },
  figures: { flexDirection: 'row', gap: 8 },
  footer: {
    gap: 10,
    paddingHorizontal: 16,
    paddingTop: 12,
    borderTopWidth: 1,
    borderTopColor: CHARCOAL_BORDER,
  },
  buttons: { flexDirection: 'row', gap: 10 },
  skip: { minWidth: 96 },
});
