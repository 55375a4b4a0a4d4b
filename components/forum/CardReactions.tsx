import type { LucideIcon } from 'lucide-react-native';
import Bookmark from 'lucide-react-native/icons/bookmark';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import Heart from 'lucide-react-native/icons/heart';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { ListedPost } from '@/lib/forum/reactions';
import { useSession } from '@/lib/session/useSession';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { ReplyCount, ViewCount } from './PostCounts';
import { usePostActions } from './usePostActions';

interface Props {
  post: ListedPost;
  onBookmark: (post: ListedPost) => Promise<unknown>;
}

export function CardReactions({ post, onBookmark }: Props) {
  const session = useSession();
  const actions = usePostActions(onBookmark);
  const run = (action: typeof actions.like) => () => void (session && action.run(post));
  const { isLiked, isHelpful, isBookmarked } = post;
  return (
    <View style={styles.row}>
      <Reaction
        Icon={Heart}
        label={isLiked ? 'Unlike post' : 'Like post'}
        count={post.likeCount}
        colour={isLiked ? colours.error : undefined}
        isFilled
        isBusy={actions.like.isBusy}
        onPress={run(actions.like)}
      />
      <Reaction
        Icon={CircleCheck}
        label={isHelpful ? 'Remove helpful mark' : 'Mark post helpful'}
        count={post.helpfulCount}
        colour={isHelpful ? colours.leaf : undefined}
        isBusy={actions.helpful.isBusy}
        onPress={run(actions.helpful)}
      />
      <ReplyCount count={post.replyCount} />
      <ViewCount count={post.viewCount} />
      <View style={styles.space} />
      <Reaction
        Icon={Bookmark}
        label={isBookmarked ? 'Remove bookmark' : 'Bookmark post'}
        colour={isBookmarked ? colours.leaf : undefined}
        isFilled
        isAtEnd
        isBusy={actions.bookmark.isBusy}
        onPress={run(actions.bookmark)}
      />
    </View>
  );
}

interface ReactionProps {
  Icon: LucideIcon;
  label: string;
  count?: number;
  /** Set if the user has made this mark. */
  colour?: string;
  isFilled?: boolean;
  isAtEnd?: boolean;
  isBusy: boolean;
  onPress: () => void;
}

function Reaction({ Icon, label, count, colour, isFilled, isAtEnd, isBusy, onPress }: ReactionProps) {
  return (
    <Press
      aria-label={label}
      aria-pressed={colour !== undefined}
      aria-busy={isBusy}
      disabled={isBusy}
      onPress={onPress}
      style={[styles.reaction, isAtEnd && styles.atEnd]}
    >
      <Icon size={19} color={colour ?? colours.muted} fill={isFilled && colour ? colour : 'none'} />
      {count !== undefined && <Text style={[styles.count, colour && { color: colour }]}>{count}</Text>}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 14,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: CHARCOAL_BORDER,
  },
  reaction: {
    minWidth: 44,
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
  atEnd: { justifyContent: 'flex-end' },
  count: { color: colours.muted, fontSize: 14, fontWeight: '600', fontVariant: ['tabular-nums'] },
  space: { flex: 1 },
});
