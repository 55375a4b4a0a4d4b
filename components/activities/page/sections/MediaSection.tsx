import Plus from 'lucide-react-native/icons/plus';
import UserPlus from 'lucide-react-native/icons/user-plus';
import { StyleSheet, View } from 'react-native';
import { PendingPhotosNote } from '@/components/activities/PendingPhotosNote';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { Card } from '@/components/ui/Card';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { activityPath } from '@/lib/activities/requests';
import { countWithNoun } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { Strip } from '../Strip';
import type { PageProps } from '../useActivityPage';

const MAX_TILES = 6;

export function MediaSection({
  activity,
  parts,
  onViewPhoto,
}: PageProps & { onViewPhoto: (index: number) => void }) {
  const { id, isOwner, completed } = activity;
  const { photos } = parts;
  if (!completed || (photos.length === 0 && !isOwner)) return null;
  // For the owner, the last tile is the button that adds media.
  const shown = photos.slice(0, isOwner ? MAX_TILES - 1 : MAX_TILES);
  const next = photos[shown.length];
  const more = photos.length - shown.length;
  return (
    <Card
      title={photos.length > 0 ? `Photos & videos · ${photos.length}` : 'Photos & videos'}
      action={
        isOwner && (
          <Press
            role="link"
            hitSlop={12}
            onPress={() => navigation.push(activityPath(id, '/add-participant'))}
            style={styles.link}
          >
            <UserPlus size={14} color={colours.muted} />
            <Text style={styles.linkText}>Add Participant</Text>
          </Press>
        )
      }
    >
      <Strip gap={8}>
        {shown.map((photo, at) => (
          <Press
            key={photo.id}
            aria-label={`Open activity media ${at + 1} of ${photos.length}`}
            onPress={() => onViewPhoto(at)}
            style={styles.tile}
          >
            <ActivityMediaView url={photo.url} mediaType={photo.mediaType} style={StyleSheet.absoluteFill} />
          </Press>
        ))}
        {next && (
          <Press
            aria-label={`Open ${countWithNoun(more, 'more activity media item')}`}
            onPress={() => onViewPhoto(shown.length)}
            style={[styles.tile, styles.square]}
          >
            <ActivityMediaView url={next.url} mediaType={next.mediaType} style={StyleSheet.absoluteFill} />
            <View style={styles.dimmed}>
              <Text style={styles.more}>+{more}</Text>
            </View>
          </Press>
        )}
        {isOwner && (
          <Press
            aria-label="Add photos or videos"
            onPress={() => navigation.push(activityPath(id, '/edit'))}
            style={[styles.tile, styles.add, photos.length > 0 && styles.square]}
          >
            <Plus size={22} color={colours.muted} />
            <Text style={styles.addText}>{photos.length > 0 ? 'Add' : 'Add media'}</Text>
          </Press>
        )}
      </Strip>
      <PendingPhotosNote activityId={id} />
    </Card>
  );
}

const HEIGHT = 104;

const styles = StyleSheet.create({
  link: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  linkText: { color: colours.muted, fontSize: 14, fontWeight: '600' },
  tile: { width: 148, height: HEIGHT, overflow: 'hidden', borderRadius: 12, backgroundColor: '#111111' },
  square: { width: HEIGHT },
  dimmed: {
    position: 'absolute',
    inset: 0,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  more: { color: colours.white, fontSize: 22, fontWeight: '800' },
  add: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: 'rgba(255,255,255,0.22)',
    backgroundColor: 'transparent',
  },
  addText: { color: colours.muted, fontSize: 12, fontWeight: '600', textTransform: 'uppercase' },
});
