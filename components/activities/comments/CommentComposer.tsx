import X from 'lucide-react-native/icons/x';
import { useEffect, useRef } from 'react';
import { type TextInput as Input, StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { Text, TextInput } from '@/components/ui/Text';
import { MAX_COMMENT_LENGTH } from '@/lib/activities/comments';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import type { Comments } from './useComments';

export function CommentComposer({ comments }: { comments: Comments }) {
  const { draft, setDraft, answered, setAnswered, post } = comments;
  const input = useRef<Input>(null);
  const name = answered?.user.name;
  useEffect(() => {
    if (answered) input.current?.focus();
  }, [answered]);
  return (
    <View>
      {name && (
        <View style={styles.answered}>
          <Text numberOfLines={1} style={styles.answeredText}>
            Replying to {name}
          </Text>
          <IconButton Icon={X} size={16} label="Cancel reply" onPress={() => setAnswered(null)} />
        </View>
      )}
      <View style={styles.row}>
        <TextInput
          ref={input}
          multiline
          maxLength={MAX_COMMENT_LENGTH}
          value={draft}
          onChangeText={setDraft}
          aria-label={name ? `Reply to ${name}` : 'Add a comment'}
          placeholder={name ? `Reply to ${name}…` : 'Add a comment…'}
          style={styles.input}
        />
        <Button
          size="small"
          label={name ? 'Reply' : 'Post'}
          spoken={name ? `Post reply to ${name}` : 'Post comment'}
          isBusy={post.isBusy}
          disabled={draft.trim() === ''}
          onPress={post.run}
          style={styles.post}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  answered: { flexDirection: 'row', alignItems: 'center' },
  answeredText: { flex: 1, color: colours.leaf, fontSize: 13, fontWeight: '600' },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 10 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    maxHeight: 100,
    paddingHorizontal: 14,
    paddingVertical: 11,
    borderRadius: 16,
    fontSize: 15,
    lineHeight: 21,
    color: colours.text,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  post: { alignSelf: 'flex-end' },
});
