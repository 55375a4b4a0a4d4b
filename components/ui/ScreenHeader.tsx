import { useRouter } from 'expo-router';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useNotificationUnreadCount } from '@/lib/notifications/useNotificationUnreadCount';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { NotificationBellIcon } from './NotificationBellIcon';
import { Press } from './Press';
import { Text } from './Text';

export interface ScreenHeaderAction {
  icon: ReactNode;
  onPress: () => void;
  accessibilityLabel?: string;
  accessibilityHint?: string;
}

interface Props {
  /** Before the title. */
  icon?: ReactNode;
  title: string;
  showMessages?: boolean;
  showNotifications?: boolean;
  rightActions?: ScreenHeaderAction[];
  /** For a single button. Ignored if there are `rightActions`. */
  rightAction?: ScreenHeaderAction;
}

export function ScreenHeader({
  icon,
  title,
  showMessages = false,
  showNotifications = false,
  rightAction,
  rightActions = rightAction ? [rightAction] : [],
}: Props) {
  const { top } = useSafeAreaInsets();
  const router = useRouter();
  const unread = useNotificationUnreadCount(showNotifications);
  return (
    <View style={[styles.bar, { paddingTop: top + 10 }]}>
      <View style={styles.line}>
        {icon}
        <Text role="heading" maxFontSizeMultiplier={1.5} style={styles.title}>
          {title}
        </Text>
      </View>
      <View style={styles.buttons}>
        {rightActions.map((action, index) => {
          const label = action.accessibilityLabel || `${title} action ${index + 1}`;
          return <HeaderButton key={label} {...action} accessibilityLabel={label} />;
        })}
        {showMessages && (
          <HeaderButton
            icon={<MessageCircle size={22} color={colours.muted} strokeWidth={1.8} />}
            accessibilityLabel="Messages"
            accessibilityHint="Opens your conversations"
            onPress={() => router.push('/messages')}
          />
        )}
        {showNotifications && (
          <HeaderButton
            icon={<NotificationBellIcon unread={unread} />}
            accessibilityLabel={unread > 0 ? `Notifications, ${unread} unread` : 'Notifications'}
            accessibilityHint="Opens your notifications"
            onPress={() => router.push('/notifications')}
          />
        )}
      </View>
    </View>
  );
}

function HeaderButton({ icon, ...action }: ScreenHeaderAction) {
  return (
    <Press hitSlop={8} style={styles.button} {...action}>
      {icon}
    </Press>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 16,
    paddingBottom: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: CHARCOAL_BORDER,
  },
  line: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 10 },
  title: { flexShrink: 1, color: colours.text, fontSize: 24, fontWeight: '800', letterSpacing: -0.5 },
  buttons: { flexDirection: 'row', gap: 4 },
  button: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
});
