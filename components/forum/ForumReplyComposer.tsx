import Send from 'lucide-react-native/icons/send-horizontal';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { IconButton } from '@/components/ui/IconButton';
import { Text, TextInput } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import { usePickedFiles } from '@/lib/files/usePickedFiles';
import { FORUM_FILES, MAX_FORUM_FILES, type UploadedFile } from '@/lib/forum/draftFiles';
import { replyDraftTo } from '@/lib/forum/replyDrafts';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { unsentText } from '@/lib/ui/unsentText';
import { dialog } from '@/platform/dialog';
import { AttachButtons } from './AttachButtons';
import { DraftFileList } from './DraftFileList';

const MAX_LENGTH = 10_000;
const NOT_SENT = 'Your reply could not be posted. Please check your connection and try again.';

interface Props {
  postId: string;
  /** The reply that the user is answering. Undefined for an answer to the post itself. */
  parentId?: number;
  /** Called once the reply is posted. `isAll` is false if the user has written more in the meantime. */
  onPosted: (isAll: boolean) => void;
}

export function ForumReplyComposer({ postId, parentId, onPosted }: Props) {
  const files = usePickedFiles<UploadedFile>(FORUM_FILES);
  const { files: listed, isLocked: isSending } = useStore(files.store);
  const [{ store, submit }] = useState(() => replyDraftTo(postId, parentId));
  const { text } = useStore(store);
  const [message, setMessage] = useState('');
  const content = text.trim();
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  async function send() {
    setMessage('');
    try {
      await submit(files, { content, parentId });
      // What the user has written in the meantime stays for the next reply.
      const left = unsentText(store.getState().text, content);
      store.setState({ text: left });
      onPosted(left === '');
    } catch (error) {
      if (isCancelled(error)) return;
      const reason = apiErrorMessage(error, NOT_SENT);
      setMessage(reason);
      // A user who has left the page would otherwise think that the reply was posted.
      if (!isShown.current) void dialog.tell('Reply not posted', reason);
    }
  }

  return (
    <View style={styles.composer}>
      {listed.length > 0 && <DraftFileList isStrip list={files} />}
      {message !== '' && (
        <Text role="alert" style={styles.message}>
          {message}
        </Text>
      )}
      <View style={styles.row}>
        <TextInput
          multiline
          maxLength={MAX_LENGTH}
          value={text}
          onChangeText={(next) => store.setState({ text: next })}
          aria-label={parentId ? 'Write a nested reply' : 'Write a reply'}
          placeholder="Write a reply…"
          style={[styles.input, parentId !== undefined && styles.nested]}
        />
        <IconButton
          Icon={Send}
          label="Post reply"
          colour={colours.white}
          isBusy={isSending}
          disabled={content === '' && listed.length === 0}
          onPress={send}
          style={styles.send}
        />
      </View>
      <View style={styles.tools}>
        <AttachButtons list={files} to="reply" onMessage={setMessage} />
        <Text style={styles.count}>
          {listed.length}/{MAX_FORUM_FILES}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  composer: { gap: 6 },
  message: { color: colours.error, fontSize: 14, lineHeight: 20 },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    maxHeight: 120,
    paddingHorizontal: 14,
    paddingVertical: 11,
    borderRadius: 16,
    fontSize: 16,
    lineHeight: 21,
    color: colours.text,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  nested: { maxHeight: 100 },
  send: { backgroundColor: colours.action },
  tools: { flexDirection: 'row', alignItems: 'center' },
  count: { marginLeft: 'auto', color: colours.muted, fontSize: 13, fontVariant: ['tabular-nums'] },
});
