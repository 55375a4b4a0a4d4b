import Pencil from 'lucide-react-native/icons/pencil';
import { useState } from 'react';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { TextField } from '@/components/ui/TextField';
import { type ForumContentTarget, saveContent } from '@/lib/forum/writing';
import { useAction } from '@/lib/ui/useAction';

const MAX_LENGTH = { post: 20_000, reply: 10_000 };
const MAX_TITLE_LENGTH = 160;

interface Props {
  target: ForumContentTarget;
  onClose: () => void;
  onSaved: () => void;
}

/** The form for editing a post or reply. Mounted only while it is open. */
export function ForumEditModal({ target, onClose, onSaved }: Props) {
  const [title, setTitle] = useState(target.title ?? '');
  const [body, setBody] = useState(target.body ?? '');
  const isPost = target.kind === 'post';
  const isSavable = isPost ? !!title.trim() && !!body.trim() : !!body.trim() || !!target.hasAttachments;
  const save = useAction(
    async () => {
      await saveContent(target, title, body);
      onClose();
      onSaved();
    },
    { failure: { title: 'Changes not saved', message: 'Please check your connection and try again.' } },
  );
  return (
    <BottomSheet
      visible
      title={isPost ? 'Edit post' : 'Edit comment'}
      closeLabel="Close edit form"
      subtitle="Existing photos and GPX files will stay attached."
      isBusy={save.isBusy}
      staysOpenOnOutsideTap={title !== (target.title ?? '') || body !== (target.body ?? '')}
      onClose={onClose}
      footer={
        <Button
          Icon={Pencil}
          label={save.isBusy ? 'Saving…' : 'Save changes'}
          spoken="Save forum changes"
          isBusy={save.isBusy}
          disabled={!isSavable}
          onPress={save.run}
        />
      }
    >
      {isPost && (
        <TextField
          label="Title"
          spoken="Post title"
          maxLength={MAX_TITLE_LENGTH}
          showsCount
          value={title}
          onChangeText={setTitle}
        />
      )}
      <TextField
        label={isPost ? 'Post' : 'Comment'}
        spoken={isPost ? 'Post text' : 'Comment text'}
        multiline
        isLong
        maxLength={MAX_LENGTH[target.kind]}
        value={body}
        onChangeText={setBody}
      />
    </BottomSheet>
  );
}
