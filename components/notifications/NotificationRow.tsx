import Check from 'lucide-react-native/icons/check';
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import {
  getNotificationPresentation,
  getNotifStyle,
  notificationRoute,
} from '@/lib/notifications/presentation';
import type { AppNotification } from '@/lib/notifications/record';
import { withOpacity } from '@/lib/ui/colour';
import { formatAge, withNoBreakSpaces } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useUpToDate } from '@/lib/ui/useUpToDate';
import { navigation } from '@/platform/navigation';
import { NOTIFICATION_ICONS } from './notificationIcons';
import type { NotificationActions } from './useNotificationActions';

interface Props {
  item: AppNotification;
  actions: NotificationActions;
}

export function NotificationRow({ item, actions }: Props) {
  const { name, action, system } = getNotificationPresentation(item);
  const { colour, icon } = getNotifStyle(item.type);
  const route = notificationRoute(item);
  const age = useUpToDate(() => ageOf(item));
  const openNotification = () => {
    void actions.list.markOpened(item);
    navigation.push(route!);
  };
  const content = (
    <>
      <View style={[styles.ring, { borderColor: withOpacity(colour, 0.45) }]}>
        <Avatar
          name={name}
          image={item.actor?.profile?.image ?? item.actor?.image}
          size={42}
          colour={colour}
          Icon={system ? NOTIFICATION_ICONS[icon] : undefined}
        />
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} look="item">
          {name}
        </Text>
        <Text look="note" style={!item.isRead && styles.unread}>
          {action}
          <Text look="tiny">{age}</Text>
        </Text>
      </View>
    </>
  );
  return (
    <View style={[styles.card, !item.isRead && { borderLeftColor: colour, borderLeftWidth: 3 }]}>
      <View style={styles.line}>
        {route ? (
          <Press
            aria-label={`${name}. ${action}`}
            accessibilityHint="Opens the related Scarrowden page"
            onPress={openNotification}
            style={styles.content}
          >
            {content}
          </Press>
        ) : (
          <View style={styles.content}>{content}</View>
        )}
        <IconButton
          Icon={Ellipsis}
          label={`Manage notification from ${name}`}
          colour={colour}
          isBusy={actions.changed === item.id}
          disabled={actions.isManaging}
          onPress={() => actions.manageNotification(item, name)}
        />
      </View>
      <Answers item={item} name={name} actions={actions} />
    </View>
  );
}

/** Empty for a notification without a time. */
function ageOf({ createdAt }: AppNotification) {
  const age = Date.parse(createdAt) > 0 && formatAge(createdAt, { dateFromDay: 7 });
  return age ? `  ${withNoBreakSpaces(age)}` : '';
}

/** The two buttons for a follow request or invitation that the user hasn't answered yet. */
function Answers({ item, name, actions }: Props & { name: string }) {
  const isRequest = item.type === 'follow_request' && item.follow?.status === 'pending';
  const isInvitation = item.type === 'participant_request' && item.participant?.status === 'pending';
  if (!isRequest && !isInvitation) return null;
  const { answer, isAnswering } = actions;
  const isBusy = actions.answered === item.id;
  return (
    <View style={styles.answers}>
      <Button
        size="small"
        Icon={Check}
        label={isRequest ? 'Accept' : 'Join'}
        spoken={isRequest ? `Accept ${name}'s follow request` : 'Join activity'}
        isBusy={isBusy}
        disabled={isAnswering}
        onPress={() => answer(item, true)}
        style={styles.answer}
      />
      <Button
        size="small"
        kind="outline"
        Icon={X}
        label="Decline"
        spoken={isRequest ? `Decline ${name}'s follow request` : 'Decline activity invite'}
        isBusy={isBusy}
        disabled={isAnswering}
        onPress={() => answer(item, false)}
        style={styles.answer}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    borderRadius: 14,
    borderLeftWidth: 3,
    borderLeftColor: 'transparent',
    backgroundColor: CHARCOAL_CARD,
  },
  line: { flexDirection: 'row', alignItems: 'center' },
  content: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 11,
    paddingLeft: 11,
  },
  ring: { padding: 2, borderRadius: 25, borderWidth: 1.5 },
  texts: { flex: 1, gap: 1 },
  unread: { color: colours.soft },
  answers: { flexDirection: 'row', gap: 10, paddingHorizontal: 12, paddingBottom: 12 },
  answer: { flex: 1 },
});
