import Bell from 'lucide-react-native/icons/bell';
import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { ListScreen } from '@/components/ui/ListScreen';
import { ScreenHeader } from '@/components/ui/ScreenHeader';
import { Text } from '@/components/ui/Text';
import { type AppNotification, createNotifications, setRead } from '@/lib/notifications/list';
import { CHARCOAL_CARD } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';

const EMPTY = { Icon: Bell, title: 'Nothing new', text: 'Likes, comments and follows show here.' };

export function NotificationsScreen() {
  const [notifications] = useState(createNotifications);
  return (
    <ListScreen
      header={<ScreenHeader title="Notifications" />}
      pages={notifications}
      row={(item) => <NotificationRow item={item} />}
      empty={EMPTY}
      failure="Notifications could not be loaded."
    />
  );
}

function NotificationRow({ item }: { item: AppNotification }) {
  const { who, message, isRead } = item;
  const toggle = useAction(() => setRead(item, !isRead), {
    failure: { title: 'Notification not updated', message: 'Please check your connection and try again.' },
  });
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={[who, message, !isRead && 'unread'].filter(Boolean).join(', ')}
      accessibilityHint={isRead ? 'Marks it as unread' : 'Marks it as read'}
      onPress={toggle.run}
      style={styles.row}
    >
      <Text style={[styles.who, !isRead && styles.unread]}>{who}</Text>
      <Text style={styles.message}>{message}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { padding: 14, borderRadius: 14, backgroundColor: CHARCOAL_CARD },
  who: { color: '#f1f5f9', fontSize: 16, fontWeight: '400' },
  unread: { fontWeight: '800' },
  message: { color: '#94a3b8', fontSize: 14 },
});
