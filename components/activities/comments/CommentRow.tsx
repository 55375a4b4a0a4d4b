import Heart from 'lucide-react-native/icons/heart';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { CommentRow as Row } from '@/lib/activities/comments';
import { formatAge } from '@/lib/ui/format';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { useUpToDate } from '@/lib/ui/useUpToDate';
import type { Comments } from './useComments';

interface Props extends Row {
  isOwn: boolean;
  /** Nobody is signed in. */
  isReadOnly: boolean;
  comments: Comments;
}

export function CommentRow({ comment, isReply, isOwn, isReadOnly, comments }: Props) {
  const { user, body, createdAt, isLiked, likeCount } = comment;
  const age = useUpToDate(() => formatAge(createdAt, { dateFromDay: 1 }));
  const like = isLiked ? 'Liked' : 'Like';
  const colour = isLiked ? colours.error : colours.muted;
  return (
    <View style={[styles.row, isReply && styles.reply]}>
      <Avatar image={user.image} name={user.name} size={isReply ? 24 : 28} />
      <View style={styles.texts}>
        <View style={styles.bubble}>
          <View style={styles.head}>
            <Text numberOfLines={1} style={styles.name}>
              {user.name}
            </Text>
            <Text style={styles.age}>{age}</Text>
            {isOwn && (
              <Press
                aria-label="Delete comment"
                hitSlop={14}
                onPress={() => comments.remove.run(comment)}
                style={styles.delete}
              >
                <X size={14} color={colours.muted} />
              </Press>
            )}
          </View>
          <Text look="reading">{body}</Text>
        </View>
        <View style={styles.actions}>
          <Press
            aria-label={`${like}, ${likeCount}`}
            aria-pressed={isLiked}
            hitSlop={8}
            disabled={isReadOnly}
            onPress={() => comments.like(comment)}
            style={styles.action}
          >
            <Heart size={14} color={colour} fill={isLiked ? colour : 'none'} />
            <Text style={[styles.actionText, { color: colour }]}>
              {likeCount > 0 ? `${likeCount} ` : ''}
              {like}
            </Text>
          </Press>
          {!isReply && !isReadOnly && (
            <Press
              aria-label={`Reply to ${user.name}`}
              hitSlop={8}
              disabled={comments.post.isBusy}
              onPress={() => comments.setAnswered(comment)}
              style={styles.action}
            >
              <Text style={styles.actionText}>Reply</Text>
            </Press>
          )}
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 10 },
  reply: { marginLeft: 36 },
  texts: { flex: 1 },
  bubble: {
    gap: 3,
    paddingHorizontal: 12,
    paddingVertical: 9,
    borderRadius: 14,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, minWidth: 0, color: colours.text, fontSize: 14, fontWeight: '700' },
  age: { flexGrow: 1, flexShrink: 0, color: colours.muted, fontSize: 12 },
  delete: { padding: 2 },
  actions: { flexDirection: 'row', gap: 18, paddingLeft: 12 },
  action: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 5 },
  actionText: { color: colours.muted, fontSize: 13, fontWeight: '600' },
});
