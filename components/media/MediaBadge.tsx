import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';

interface Props {
  Icon: LucideIcon;
  isFilled?: boolean;
}

/** A small sign in the corner of a picture. */
export function MediaBadge({ Icon, isFilled }: Props) {
  return (
    <View pointerEvents="none" style={styles.badge}>
      <Icon size={12} color={colours.white} fill={isFilled ? colours.white : 'none'} />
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
