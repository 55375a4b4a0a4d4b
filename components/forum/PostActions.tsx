import type { LucideIcon } from 'lucide-react-native';
import Bookmark from 'lucide-react-native/icons/bookmark';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import Flag from 'lucide-react-native/icons/flag';
import Pencil from 'lucide-react-native/icons/pencil';
import ThumbsUp from 'lucide-react-native/icons/thumbs-up';
import Trash from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { permissionsFor } from '@/lib/forum/authors';
import type { ListedPost } from '@/lib/forum/reactions';
import type { ForumContentTarget } from '@/lib/forum/writing';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import type { ReplyActions } from './ReplyCard';
import { usePostActions } from './usePostActions';

interface Props extends Pick<ReplyActions, 'onReport' | 'onEdit' | 'onDelete'> {
  post: ListedPost;
  /** Undefined if nobody is signed in. Visitors can only read. */
  viewerId?: string;
  isDeleting: boolean;
}

/** The buttons on a post's own page: like, helpful, bookmark, report, edit and delete. */
export function PostActions({ post, viewerId, isDeleting, onReport, onEdit, onDelete }: Props) {
  const { like, helpful, bookmark } = usePostActions();
  const { isLiked, isHelpful, isBookmarked } = post;
  const { mayManage, mayReport } = permissionsFor(post, viewerId);
  const isVisitor = viewerId === undefined;
  const target: ForumContentTarget = {
    kind: 'post',
    id: Number(post.id),
    title: post.title,
    body: post.body,
    hasAttachments: post.attachments.length > 0,
  };
  return (
    <View style={styles.row}>
      <Action
        Icon={ThumbsUp}
        text={`${isLiked ? 'Liked' : 'Like'} · ${post.likeCount}`}
        label={isLiked ? 'Unlike post' : 'Like post'}
        isOn={isLiked}
        isBusy={like.isBusy}
        disabled={isVisitor}
        onPress={() => like.run(post)}
      />
      <Action
        Icon={CircleCheck}
        text={`Helpful · ${post.helpfulCount}`}
        label={isHelpful ? 'Remove helpful vote' : 'Mark post helpful'}
        isOn={isHelpful}
        isBusy={helpful.isBusy}
        disabled={isVisitor}
        onPress={() => helpful.run(post)}
      />
      <Action
        Icon={Bookmark}
        label={isBookmarked ? 'Remove bookmark' : 'Bookmark post'}
        isOn={isBookmarked}
        isBusy={bookmark.isBusy}
        disabled={isVisitor}
        onPress={() => bookmark.run(post)}
      />
      {mayReport && <Action Icon={Flag} text="Report" label="Report post" onPress={() => onReport(target)} />}
      {mayManage && (
        <>
          <Action Icon={Pencil} text="Edit" label="Edit post" onPress={() => onEdit(target)} />
          <Action
            Icon={Trash}
            text="Delete"
            label="Delete post"
            colour={colours.error}
            isBusy={isDeleting}
            onPress={() => onDelete(target)}
          />
        </>
      )}
    </View>
  );
}

interface ActionProps {
  Icon: LucideIcon;
  text?: string;
  label: string;
  colour?: string;
  /** Only for buttons that switch a mark on and off. */
  isOn?: boolean;
  isBusy?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

function Action({
  Icon,
  text,
  label,
  isOn,
  isBusy = false,
  disabled = false,
  onPress,
  ...props
}: ActionProps) {
  const colour = props.colour ?? (isOn ? colours.leaf : colours.soft);
  return (
    <Press
      aria-label={label}
      aria-pressed={isOn}
      aria-busy={isBusy}
      disabled={disabled || isBusy}
      onPress={onPress}
      style={[styles.action, isOn && { backgroundColor: withOpacity(colour, 0.16) }]}
    >
      <Icon size={17} color={colour} fill={isOn && Icon !== CircleCheck ? colour : 'none'} />
      {text && <Text style={[styles.text, { color: colour }]}>{text}</Text>}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  action: {
    minWidth: 44,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 7,
    paddingHorizontal: 10,
    borderRadius: 14,
    backgroundColor: 'rgba(255,255,255,0.06)',
  },
  text: { fontSize: 14, fontWeight: '700' },
});
