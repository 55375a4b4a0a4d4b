import LogIn from 'lucide-react-native/icons/log-in';
import { StyleSheet } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { Text } from '@/components/ui/Text';
import { useScrollToRow } from '@/components/ui/useScrollToRow';
import { commentRows } from '@/lib/activities/comments';
import { activityPath } from '@/lib/activities/requests';
import { normaliseAuthReturnRoute, signInRoute } from '@/lib/navigation/returnRoutes';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';
import { FlatList } from '@/platform/flatList';
import { navigation } from '@/platform/navigation';
import { CommentComposer } from './CommentComposer';
import { CommentRow } from './CommentRow';
import { useComments } from './useComments';

interface Props {
  activity: { id: string; name: string };
  /** The list scrolls to this comment when the comments have loaded. */
  targetCommentId?: string;
  onClose: () => void;
}

/** The comments on an activity. Render it only while it is open, so that each opening loads them again. */
export function CommentSheet({ activity, targetCommentId, onClose }: Props) {
  const session = useSession();
  const comments = useComments(activity.id);
  const { value, error } = comments.thread;
  const rows = commentRows(value ?? []);
  const target = rows.findIndex(({ comment }) => comment.id === Number(targetCommentId));
  const list = useScrollToRow<(typeof rows)[number]>(target, { viewPosition: 0.25 });

  function signIn() {
    onClose();
    navigation.push(signInRoute(normaliseAuthReturnRoute(`${activityPath(activity.id)}?openComments=1`)));
  }

  return (
    <BottomSheet
      visible
      isList
      maxHeight="75%"
      title={`Comments · ${activity.name}`}
      titleLines={1}
      closeLabel="Close comments"
      staysOpenOnOutsideTap={comments.draft.trim() !== ''}
      onClose={onClose}
      footer={
        session === null ? (
          <Button kind="outline" Icon={LogIn} label="Sign in to continue" onPress={signIn} />
        ) : (
          (value || !error) && <CommentComposer comments={comments} />
        )
      }
    >
      <LoadedPage
        isSheet
        load={comments.thread}
        failure={{ always: 'Comments could not be loaded. Check your connection and try again.' }}
      >
        {() => (
          <FlatList
            {...list}
            keyboardShouldPersistTaps="handled"
            data={rows}
            keyExtractor={({ comment }) => String(comment.id)}
            renderItem={({ item }) => (
              <CommentRow
                {...item}
                isOwn={session != null && item.comment.user.id === session.userId}
                isReadOnly={!session}
                comments={comments}
              />
            )}
            ListEmptyComponent={<Text style={styles.empty}>No comments yet. Be the first!</Text>}
            contentContainerStyle={styles.rows}
          />
        )}
      </LoadedPage>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  // The minimum keeps the sheet from shrinking when the comments have loaded.
  rows: { minHeight: 200, gap: 14, paddingHorizontal: 16, paddingTop: 4, paddingBottom: 16 },
  empty: { paddingVertical: 64, color: colours.muted, fontSize: 15, textAlign: 'center' },
});
