import ImagePlus from 'lucide-react-native/icons/image-plus';
import Plus from 'lucide-react-native/icons/plus';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { Button } from '@/components/ui/Button';
import { PickedFiles } from '@/components/ui/PickedFiles';
import { Press } from '@/components/ui/Press';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import { MAX_ACTIVITY_MEDIA_BATCH } from '@/lib/files/limits';
import type { PickedFiles as Files } from '@/lib/files/pickedFiles';
import type { ImportedActivity } from '@/lib/imports/imported';
import { loadMediaSuggestions, REVIEW_MEDIA } from '@/lib/imports/review';
import { formatDate } from '@/lib/ui/format';
import { showPermissionSettingsAlert } from '@/lib/ui/phoneSettings';
import { colours } from '@/lib/ui/theme';
import { photos } from '@/platform/photos';
import type { LibraryPhoto } from '@/platform/photos.types';
import { usePhotoPicker } from './usePhotoPicker';

interface Props {
  activity: ImportedActivity;
  files: Files;
  /** The addresses of photos that an earlier save has added. */
  added: readonly string[];
}

/** Adds photos and videos to an activity, and suggests those that were taken during it. */
export function ReviewMedia({ activity, files, added }: Props) {
  const { files: chosen, isLocked } = useStore(files.store);
  // Suggested photos are chosen one by one, so there the picker adds to them.
  const gallery = usePhotoPicker(files, 'file', { replaces: !photos.hasLibrary });
  const isFull = isLocked || chosen.length >= MAX_ACTIVITY_MEDIA_BATCH;
  return (
    <Section
      isField
      title="Photos from this activity"
      action={chosen.length > 0 && <Text style={styles.count}>{chosen.length} selected</Text>}
    >
      {chosen.length > 0 && <PickedFiles list={files} noun="photo" />}
      {photos.hasLibrary ? (
        <Suggestions
          activity={activity}
          without={[...added, ...chosen.map(({ uri }) => uri)]}
          disabled={isFull}
          onChoose={gallery.add}
        />
      ) : (
        <Text look="note">
          Choose photos and videos to add. Android shares only the items you select; Scarrowden cannot scan
          the rest of your library.
        </Text>
      )}
      <Button
        kind="outline"
        Icon={ImagePlus}
        label={photos.hasLibrary || chosen.length === 0 ? 'Choose Photos / Videos' : 'Choose Different Media'}
        spoken="Choose activity photos and videos"
        isBusy={gallery.isBusy}
        disabled={photos.hasLibrary ? isFull : isLocked}
        onPress={gallery.pick}
      />
    </Section>
  );
}

interface SuggestionsProps {
  activity: ImportedActivity;
  without: readonly string[];
  disabled: boolean;
  onChoose: (photo: LibraryPhoto) => void;
}

/** Undefined while loading. Null without permission to read the library. */
type Found = LibraryPhoto[] | null | undefined;

function Suggestions({ activity, without, disabled, onChoose }: SuggestionsProps) {
  const [found, setFound] = useState<Found>();
  useEffect(() => {
    let isCurrent = true;
    loadMediaSuggestions(activity).then(
      (result) => isCurrent && setFound(result),
      () => isCurrent && setFound(null),
    );
    return () => {
      isCurrent = false;
    };
  }, [activity]);

  if (found === undefined) return null;
  if (found === null) {
    const ask = async () => {
      if (await photos.requestPermission(REVIEW_MEDIA).catch(() => false)) {
        setFound(await loadMediaSuggestions(activity).catch(() => null));
      } else {
        await showPermissionSettingsAlert(
          'Photo access needed',
          'To see suggestions here, allow access to photos and videos in your device settings.',
        );
      }
    };
    return (
      <>
        <Text look="note">
          Scarrowden can read the photos and videos taken around this activity's time to suggest them here.
          Nothing is uploaded unless you select it and save the activity.
        </Text>
        <Button kind="outline" size="small" label="Allow Access" onPress={() => void ask()} />
      </>
    );
  }
  const offered = found.filter(({ uri }) => !without.includes(uri));
  if (found.length === 0) {
    return <Text look="note">No photos found from this activity's time window.</Text>;
  }
  if (offered.length === 0) return null;
  return (
    <>
      <Text look="note">Tap to select photos taken {formatDate(activity.startTime, 'D MMM')}</Text>
      <View style={styles.grid}>
        {offered.map((photo) => (
          <Press
            key={photo.id}
            aria-label={`Add ${photo.name}`}
            disabled={disabled}
            onPress={() => onChoose(photo)}
          >
            <ActivityMediaView local url={photo.uri} mediaType={photo.kind} style={styles.tile} />
            <View style={styles.plus}>
              <Plus size={16} strokeWidth={3} color={colours.white} />
            </View>
          </Press>
        ))}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  count: { color: colours.leaf, fontSize: 14, fontWeight: '600' },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tile: { width: 88, height: 88, borderRadius: 14, opacity: 0.65 },
  plus: {
    position: 'absolute',
    top: 6,
    right: 6,
    padding: 4,
    borderRadius: 12,
    backgroundColor: colours.action,
  },
});
