import Check from 'lucide-react-native/icons/check';
import Users from 'lucide-react-native/icons/users';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Button } from '@/components/ui/Button';
import { CountBadge } from '@/components/ui/CountBadge';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { type Conversation, conversationName } from '@/lib/messages/inbox';
import { timeAgo } from '@/lib/messages/labels';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useUpToDate } from '@/lib/ui/useUpToDate';
import { useRequestAnswer } from './useRequestAnswer';

const MAX_COUNTED = 99;

interface Props {
  conversation: Conversation;
  onPress: () => void;
}

export function ConversationRow({ conversation, onPress }: Props) {
  const { unreadCount, isRequest, lastMessage } = conversation;
  const name = conversationName(conversation);
  const isUnread = unreadCount > 0;
  const age = useUpToDate(() => lastMessage && timeAgo(lastMessage.createdAt));
  return (
    <View style={[styles.row, isUnread && styles.unreadRow]}>
      <Press
        aria-label={`Open conversation with ${name}`}
        accessibilityHint={isUnread ? `${unreadCount} unread` : undefined}
        onPress={onPress}
        style={styles.content}
      >
        <ConversationPicture conversation={conversation} size={50} />
        <View style={styles.texts}>
          <View style={styles.line}>
            <Text numberOfLines={1} style={[styles.name, isUnread && styles.unreadName]}>
              {name}
            </Text>
            {isRequest && <Text style={styles.request}>Request</Text>}
            <Text style={[styles.time, isUnread && styles.unreadTime]}>{age}</Text>
          </View>
          <View style={styles.line}>
            <Preview conversation={conversation} />
            {isUnread && <CountBadge count={unreadCount > MAX_COUNTED ? `${MAX_COUNTED}+` : unreadCount} />}
          </View>
        </View>
      </Press>
      {isRequest && <RequestButtons conversation={conversation} name={name} />}
    </View>
  );
}

/** The other person's picture, the group's picture, or an icon for a group without one. */
export function ConversationPicture({ conversation, size }: { conversation: Conversation; size: number }) {
  const { isGroup, groupImage, otherParticipants } = conversation;
  return (
    <Avatar
      image={isGroup ? groupImage : otherParticipants[0]?.image}
      name={conversationName(conversation)}
      size={size}
      Icon={isGroup ? Users : undefined}
    />
  );
}

function Preview({
  conversation: { lastMessage, isGroup, otherParticipants, unreadCount },
}: {
  conversation: Conversation;
}) {
  const members = isGroup && otherParticipants.length > 0 ? `${otherParticipants.length + 1} members` : '';
  const said =
    lastMessage &&
    (lastMessage.sharedRouteId ? 'Shared a route' : lastMessage.content || 'Sent an attachment');
  return (
    <Text numberOfLines={1} style={[styles.preview, unreadCount > 0 && styles.unreadPreview]}>
      {lastMessage?.senderName && <Text style={styles.sender}>{lastMessage.senderName}: </Text>}
      {said || members || 'No messages yet'}
    </Text>
  );
}

function RequestButtons({ conversation, name }: { conversation: Conversation; name: string }) {
  const { run, running } = useRequestAnswer(conversation);
  return (
    <View style={styles.buttons}>
      <Button
        size="small"
        kind="outline"
        Icon={X}
        label={running === 'reject' ? 'Declining…' : 'Decline'}
        spoken={`Decline message request from ${name}`}
        disabled={running !== null}
        onPress={() => run('reject')}
        style={styles.button}
      />
      <Button
        size="small"
        Icon={Check}
        label={running === 'accept' ? 'Accepting…' : 'Accept'}
        spoken={`Accept message request from ${name}`}
        disabled={running !== null}
        onPress={() => run('accept')}
        style={styles.button}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { borderRadius: 16, borderLeftWidth: 3, borderLeftColor: 'transparent' },
  unreadRow: { borderLeftColor: colours.action, backgroundColor: CHARCOAL_CARD },
  content: {
    minHeight: 74,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 10,
    paddingVertical: 10,
  },
  texts: { flex: 1, gap: 3 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, color: colours.soft, fontSize: 16, fontWeight: '600' },
  unreadName: { color: colours.white, fontWeight: '800' },
  request: {
    flexShrink: 0,
    paddingHorizontal: 7,
    paddingVertical: 2,
    borderRadius: 8,
    overflow: 'hidden',
    color: colours.leaf,
    fontSize: 10,
    fontWeight: '800',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
    backgroundColor: 'rgba(93,122,82,0.25)',
  },
  time: { marginLeft: 'auto', color: colours.muted, fontSize: 13 },
  unreadTime: { color: colours.leaf, fontWeight: '700' },
  preview: { flex: 1, color: colours.muted, fontSize: 14 },
  unreadPreview: { color: colours.text },
  sender: { color: colours.leaf },
  buttons: { flexDirection: 'row', gap: 8, paddingHorizontal: 12, paddingBottom: 12 },
  button: { flex: 1 },
});
