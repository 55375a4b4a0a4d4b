import Play from 'lucide-react-native/icons/play';
import { StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';

/** Marks a still picture as a video. */
export function PlayBadge() {
  return (
    <View pointerEvents="none" style={styles.badge}>
      <Play size={12} color={colours.white} fill={colours.white} />
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    position: 'absolute',
    right: 8,
    bottom: 8,
    width: 26,
    height: 26,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
});
