import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Lock from 'lucide-react-native/icons/lock';
import MapPin from 'lucide-react-native/icons/map-pin';
import { StyleSheet, View } from 'react-native';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { IconTile } from '@/components/ui/IconTile';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { activityTypeColor } from '@/lib/activityTypes';
import { type ActivityLibraryItem, itemFigures, itemType } from '@/lib/imports/library';
import { formatDate } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

interface Props {
  item: ActivityLibraryItem;
  isPlanned: boolean;
  isImperial: boolean;
}

/** An activity or a planned route in the library. A press opens its page. */
export function LibraryRow({ item, isPlanned, isImperial }: Props) {
  const { id, name, createdAt, coverPhotoUrl, isPrivate, hasMap } = item;
  const type = itemType(item);
  const colour = activityTypeColor(type);
  // Leave out the duration of a planned route, since it is only an estimate.
  const figures = itemFigures(isPlanned ? { ...item, duration: 0 } : item, isImperial);
  const isShownPrivate = isPrivate && !isPlanned;
  return (
    <Press
      aria-label={[name, formatDate(createdAt), figures, isShownPrivate && 'private']
        .filter(Boolean)
        .join(', ')}
      onPress={() => navigation.push(isPlanned ? `/route/${id}` : `/activity/${id}`)}
      style={styles.row}
    >
      <View style={[styles.bar, { backgroundColor: colour }]} />
      {coverPhotoUrl && !isPlanned ? (
        <ActivityMediaView url={coverPhotoUrl} style={styles.photo} />
      ) : (
        <IconTile Icon={isPlanned ? MapPin : ACTIVITY_TYPE_ICONS[type]} colour={colour} size={54} />
      )}
      <View style={styles.texts}>
        <Text numberOfLines={1} look="name">
          {name}
        </Text>
        <Text look="small">{formatDate(createdAt)}</Text>
        {figures !== '' && <Text style={[styles.figures, { color: colour }]}>{figures}</Text>}
      </View>
      {isShownPrivate && <Lock size={16} color={colours.muted} />}
      {isPlanned && hasMap && <Text look="small">Route</Text>}
      <ChevronRight size={18} color={colours.faint} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    paddingRight: 12,
    overflow: 'hidden',
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  bar: { alignSelf: 'stretch', width: 4, marginVertical: -12 },
  photo: { width: 54, height: 54, borderRadius: 14 },
  texts: { flex: 1, gap: 2 },
  figures: { fontSize: 14, fontWeight: '600' },
});
