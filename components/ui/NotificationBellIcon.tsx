import Bell from 'lucide-react-native/icons/bell';
import { StyleSheet, View } from 'react-native';
import { CHARCOAL, colours } from '@/lib/ui/theme';
import { Text } from './Text';

interface Props {
  size?: number;
  color?: string;
  strokeWidth?: number;
  unread?: number;
}

export function NotificationBellIcon({
  size = 22,
  color = colours.muted,
  strokeWidth = 1.8,
  unread = 0,
}: Props) {
  return (
    <View style={styles.bell}>
      <Bell size={size} color={color} strokeWidth={strokeWidth} />
      {unread > 0 && (
        <View style={styles.badge}>
          <Text maxFontSizeMultiplier={1} style={styles.count}>
            {unread > 99 ? '99+' : unread}
          </Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bell: { pointerEvents: 'none' },
  badge: {
    position: 'absolute',
    top: -8,
    right: -10,
    minWidth: 17,
    height: 17,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 9,
    borderWidth: 2,
    borderColor: CHARCOAL,
    backgroundColor: colours.action,
  },
  count: { color: colours.white, fontSize: 8, lineHeight: 10, fontWeight: '800' },
});
