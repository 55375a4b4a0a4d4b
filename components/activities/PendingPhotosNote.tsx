import { StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { Text } from '@/components/ui/Text';
import { pendingPhotos, pendingPhotosOf } from '@/lib/activities/pendingPhotos';
import { countWithNoun } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';

/** Says how many photos of an activity are still to be uploaded from this phone, if there are any. */
export function PendingPhotosNote({ activityId }: { activityId: string }) {
  const count = pendingPhotosOf(activityId, useStore(pendingPhotos)).length;
  if (count === 0) return null;
  return <Text style={styles.text}>Waiting to upload from this phone: {countWithNoun(count, 'photo')}</Text>;
}

const styles = StyleSheet.create({
  text: { color: colours.muted, fontSize: 14 },
});
