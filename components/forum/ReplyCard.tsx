import type { LucideIcon } from 'lucide-react-native';
import Flag from 'lucide-react-native/icons/flag';
import Pencil from 'lucide-react-native/icons/pencil';
import Trash from 'lucide-react-native/icons/trash-2';
import { type Ref, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { permissionsFor, shownAuthor } from '@/lib/forum/authors';
import type { ForumReply } from '@/lib/forum/posts';
import type { ForumContentTarget } from '@/lib/forum/writing';
import { formatAge } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useUpToDate } from '@/lib/ui/useUpToDate';
import { navigation } from '@/platform/navigation';
import { ForumAttachments } from './ForumAttachments';
import { ForumReplyComposer } from './ForumReplyComposer';

const INDENT_PX = 14;

/** Callbacks for the buttons of a reply. The post's page implements them. */
export interface ReplyActions {
  onReport: (target: ForumContentTarget) => void;
  onEdit: (target: ForumContentTarget) => void;
  onDelete: (target: ForumContentTarget) => void;
  onReplyAdded: () => void;
}

interface Props {
  reply: ForumReply;
  depth: number;
  postId: string;
  /** Undefined if nobody is signed in. Visitors can only read. */
  viewerId?: string;
  actions: ReplyActions;
  ref?: Ref<View>;
}

export function ReplyCard({ reply, depth, postId, viewerId, actions, ref }: Props) {
  const [isAnswering, setAnswering] = useState(false);
  return (
    <View
      ref={ref}
      collapsable={false}
      style={[{ marginLeft: depth * INDENT_PX }, depth > 0 && styles.nested]}
    >
      <View style={styles.card}>
        <Author reply={reply} />
        {reply.body !== '' && <Text look="reading">{reply.body}</Text>}
        <ForumAttachments attachments={reply.attachments} />
        {viewerId !== undefined && (
          <Actions
            reply={reply}
            viewerId={viewerId}
            actions={actions}
            isAnswering={isAnswering}
            onAnswer={() => setAnswering(!isAnswering)}
          />
        )}
      </View>
      {isAnswering && viewerId !== undefined && (
        <View style={styles.answer}>
          <ForumReplyComposer
            postId={postId}
            parentId={reply.id}
            onPosted={(isAll) => {
              if (isAll) setAnswering(false);
              actions.onReplyAdded();
            }}
          />
        </View>
      )}
    </View>
  );
}

function Author({ reply: { user, createdAt } }: { reply: ForumReply }) {
  const { name, image, profileId } = shownAuthor(user);
  const age = useUpToDate(() => formatAge(createdAt));
  const content = (
    <>
      <Avatar image={image} name={name} size={28} />
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      <Text look="small">· {age ?? 'Recently'}</Text>
    </>
  );
  if (!profileId) return <View style={styles.author}>{content}</View>;
  return (
    <Press
      aria-label={`View ${name}'s profile`}
      hitSlop={8}
      onPress={() => navigation.push(`/profile/${encodeURIComponent(profileId)}`)}
      style={styles.author}
    >
      {content}
    </Press>
  );
}

interface ActionsProps {
  reply: ForumReply;
  viewerId: string;
  actions: ReplyActions;
  isAnswering: boolean;
  onAnswer: () => void;
}

function Actions({ reply, viewerId, actions, isAnswering, onAnswer }: ActionsProps) {
  const { mayManage, mayReport } = permissionsFor(reply, viewerId);
  const isGone = reply.deletedAt !== null;
  const target: ForumContentTarget = {
    kind: 'reply',
    id: reply.id,
    body: reply.body,
    hasAttachments: reply.attachments.length > 0,
  };
  return (
    <View style={styles.actions}>
      <Action text={isAnswering ? 'Cancel' : 'Reply'} colour={colours.leaf} onPress={onAnswer} />
      {mayReport && !isGone && (
        <Action Icon={Flag} text="Report" label="Report comment" onPress={() => actions.onReport(target)} />
      )}
      {mayManage && !isGone && (
        <>
          <Action Icon={Pencil} text="Edit" label="Edit comment" onPress={() => actions.onEdit(target)} />
          <Action
            Icon={Trash}
            text="Delete"
            label="Delete comment"
            colour={colours.error}
            onPress={() => actions.onDelete(target)}
          />
        </>
      )}
    </View>
  );
}

interface ActionProps {
  Icon?: LucideIcon;
  text: string;
  label?: string;
  colour?: string;
  onPress: () => void;
}

const Action = ({ Icon, text, label = text, colour = colours.muted, onPress }: ActionProps) => (
  <Press aria-label={label} onPress={onPress} style={styles.action}>
    {Icon && <Icon size={14} color={colour} />}
    <Text style={[styles.actionText, { color: colour }]}>{text}</Text>
  </Press>
);

const styles = StyleSheet.create({
  nested: { paddingLeft: 10, borderLeftWidth: 2, borderLeftColor: 'rgba(93,122,82,0.35)' },
  card: { gap: 8, padding: 12, paddingBottom: 4, borderRadius: 16, backgroundColor: CHARCOAL_CARD },
  author: { flexDirection: 'row', alignItems: 'center', gap: 8, alignSelf: 'flex-start', maxWidth: '100%' },
  name: { flexShrink: 1, color: colours.text, fontSize: 14, fontWeight: '700' },
  actions: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16 },
  action: { minWidth: 44, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 5 },
  actionText: { fontSize: 13, fontWeight: '700' },
  answer: { marginTop: 8 },
});
