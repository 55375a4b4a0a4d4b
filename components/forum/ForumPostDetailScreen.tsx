import { useLocalSearchParams } from 'expo-router';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { useState } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useRunWhenFocused } from '@/components/navigation/useRunWhenFocused';
import { Button } from '@/components/ui/Button';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { loadForumPost } from '@/lib/forum/page';
import { type ListedPost, postEdits } from '@/lib/forum/reactions';
import { threadRows } from '@/lib/forum/thread';
import { deleteContent, type ForumContentTarget } from '@/lib/forum/writing';
import { firstParam } from '@/lib/navigation/params';
import { useSession } from '@/lib/session/useSession';
import { countWithNoun } from '@/lib/ui/format';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useItemsWithEdits, useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { ForumEditModal } from './ForumEditModal';
import { ForumReplyComposer } from './ForumReplyComposer';
import { ForumReportModal } from './ForumReportModal';
import { PostActions } from './PostActions';
import { PostBody } from './PostBody';
import { ReplyCard } from './ReplyCard';
import { useGradualRowCount } from './useGradualRowCount';
import { useScrollToReply } from './useScrollToReply';

const FORUM = '/forum';

/** One forum post with all its replies. */
export function ForumPostDetailScreen() {
  const params = useLocalSearchParams();
  const id = firstParam(params.id);
  const { top } = useSafeAreaInsets();
  const load = useLoad(id, (signal) => loadForumPost(id, signal), { retries: 'always' });
  const [post] = useItemsWithEdits(postEdits, load.value ? [load.value] : []);
  return (
    <FontScaleLimit value={1.5}>
      <KeyboardAvoidingView behavior="padding" style={[styles.screen, { paddingTop: top }]}>
        <Button
          kind="quiet"
          size="small"
          Icon={ChevronLeft}
          label="Mountain Forum"
          spoken="Back"
          onPress={() => navigation.back(FORUM)}
          style={styles.back}
        />
        <LoadedPage load={load} failure="This forum post could not be loaded.">
          {() => post && <Page post={post} replyId={firstParam(params.replyId)} reload={load.reload} />}
        </LoadedPage>
      </KeyboardAvoidingView>
    </FontScaleLimit>
  );
}

interface Props {
  post: ListedPost;
  replyId: string;
  reload: () => void;
}

function Page({ post, replyId, reload }: Props) {
  const session = useSession();
  const viewerId = session?.userId;
  const [reported, setReported] = useState<ForumContentTarget | null>(null);
  const [edited, setEdited] = useState<ForumContentTarget | null>(null);
  const rows = threadRows(post.replies);
  const shownCount = useGradualRowCount(rows.length);
  const { scroll, content, target } = useScrollToReply(post.replies);
  const remove = useRemoval(reload);
  const actions = {
    onReport: setReported,
    onEdit: setEdited,
    onDelete: remove.run,
    onReplyAdded: reload,
  };
  return (
    <>
      <ScrollView ref={scroll} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <View ref={content} collapsable={false} style={styles.parts}>
          <View style={styles.card}>
            <PostBody post={post} />
            <PostActions post={post} viewerId={viewerId} isDeleting={remove.isBusy} {...actions} />
          </View>
          {post.replies.length > 0 && (
            <Text role="heading" style={styles.heading}>
              {countWithNoun(post.replies.length, 'Reply', 'Replies')}
            </Text>
          )}
          {rows.slice(0, shownCount).map(({ reply, depth }) => (
            <ReplyCard
              key={reply.id}
              ref={String(reply.id) === replyId ? target : undefined}
              reply={reply}
              depth={depth}
              postId={post.id}
              viewerId={viewerId}
              actions={actions}
            />
          ))}
        </View>
      </ScrollView>
      {session && !post.isLocked && (
        <View style={styles.bar}>
          <ForumReplyComposer postId={post.id} onPosted={reload} />
        </View>
      )}
      {reported && <ForumReportModal target={reported} onClose={() => setReported(null)} />}
      {edited && <ForumEditModal target={edited} onClose={() => setEdited(null)} onSaved={reload} />}
    </>
  );
}

/** Deletes the post and leaves the page, or deletes a reply and reloads the page. */
function useRemoval(reload: () => void) {
  const isPost = ({ kind }: ForumContentTarget) => kind === 'post';
  const leave = useRunWhenFocused();
  return useAction(
    async (target: ForumContentTarget) => {
      await deleteContent(target);
      if (isPost(target)) leave(() => navigation.backTo(FORUM));
      else reload();
    },
    {
      question: (target) =>
        isPost(target)
          ? {
              title: 'Delete this post?',
              message: 'The discussion and its replies will no longer be visible.',
              yes: 'Delete post',
              isDestructive: true,
            }
          : {
              title: 'Delete this comment?',
              message: 'The comment will be removed from this discussion.',
              yes: 'Delete comment',
              isDestructive: true,
            },
      failure: (target) => ({
        title: isPost(target) ? 'Post not deleted' : 'Comment not deleted',
        message: 'Please check your connection and try again.',
      }),
    },
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  back: { alignSelf: 'flex-start' },
  content: { padding: 12, paddingTop: 4 },
  parts: { gap: 10 },
  card: { gap: 14, padding: 16, borderRadius: 20, backgroundColor: CHARCOAL_CARD },
  heading: {
    marginTop: 10,
    color: colours.muted,
    fontSize: 13,
    fontWeight: '800',
    letterSpacing: 1,
    textAlign: 'center',
    textTransform: 'uppercase',
  },
  bar: {
    paddingHorizontal: 12,
    paddingTop: 10,
    // Leaves room for the record button, which sticks out above the tab bar.
    paddingBottom: 16,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
});
