import { useNavigation } from 'expo-router';
import { useState } from 'react';
import { KeyboardAvoidingView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';
import { useLeaveGuard } from '@/components/navigation/useLeaveGuard';
import { useRunWhenFocused } from '@/components/navigation/useRunWhenFocused';
import { Button } from '@/components/ui/Button';
import { FormScroll } from '@/components/ui/FormScroll';
import { PageHeader } from '@/components/ui/PageHeader';
import { createActivityEditor } from '@/lib/activities/activityEditor';
import { hasChanges, problemWith } from '@/lib/activities/editing';
import type { EditableActivity } from '@/lib/activities/editorSource';
import { createMediaPicker } from '@/lib/activities/mediaPicker';
import { confirm } from '@/lib/confirm';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';
import { navigation } from '@/platform/navigation';
import { DangerSection } from './DangerSection';
import { DetailsSection } from './DetailsSection';
import { GpxSection } from './GpxSection';
import { MediaSection } from './MediaSection';
import { ParticipantsSection } from './ParticipantsSection';
import { PrivacySection } from './PrivacySection';

const askToLeave = () =>
  confirm({
    title: 'Leave without saving?',
    message: 'Your unsaved activity details, privacy choices, captions and media order will be lost.',
    yes: 'Leave without saving',
    no: 'Keep editing',
    isDestructive: true,
  });

interface Props {
  editable: EditableActivity;
  onLeave: () => void;
}

export function EditForm({ editable, onLeave }: Props) {
  const [editor] = useState(() => createActivityEditor(editable));
  const { form, saved } = useStore(editor.store);
  const [picker] = useState(() => createMediaPicker(editor));
  const { files, isLocked } = useStore(picker.list.store);
  const { bottom } = useSafeAreaInsets();
  const [isBinned, setBinned] = useState(false);
  // Photos that are being sent arrive even if the form is closed.
  const hasPhotos = files.length > 0 && !isLocked;
  useLeaveGuard(!isBinned && (hasPhotos || hasChanges(form, saved)), askToLeave, {
    asksWhenSessionEnds: true,
  });
  const screen = useNavigation();
  const leave = useRunWhenFocused();

  const upload = useAction(picker.send, {
    failure: { title: 'Upload failed', message: 'Could not upload media. Please try again.' },
  });
  const save = useAction(
    async () => {
      const problem = problemWith(form);
      if (problem) return dialog.tell(...problem);
      if (!(await editor.save()) && !hasPhotos) {
        return dialog.tell('No changes', 'There are no activity changes to save.');
      }
      // Photos that were picked without signal go out last: they must not keep the rest from being saved.
      if (hasPhotos) await upload.run();
      if (hasPhotos && picker.list.store.getState().files.length > 0) return;
      // Only while the form is in front. After the user has left, its list is empty even if a photo has
      // failed.
      if (screen.isFocused()) await dialog.tell('Saved', 'Activity updated successfully.');
      leave(onLeave);
    },
    { failure: { title: 'Activity not saved', message: 'Please try again.' } },
  );

  function leaveBinned() {
    setBinned(true);
    leave(() => navigation.backTo('/(tabs)/mytrails'));
  }

  return (
    <KeyboardAvoidingView behavior="padding" style={styles.form}>
      <PageHeader
        title="Edit Activity"
        onBack={onLeave}
        backLabel="Back to activity"
        actions={
          <Button
            size="small"
            label="Save Changes"
            isBusy={save.isBusy}
            onPress={save.run}
            style={styles.save}
          />
        }
      />
      <FormScroll contentContainerStyle={[styles.sections, { paddingBottom: bottom + 32 }]}>
        <DetailsSection editor={editor} />
        <ParticipantsSection editor={editor} />
        <MediaSection editor={editor} picker={picker} upload={upload} />
        <PrivacySection editor={editor} />
        <GpxSection editor={editor} />
        <DangerSection activityId={editor.id} onMoved={leaveBinned} />
      </FormScroll>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  form: { flex: 1 },
  save: { alignSelf: 'center', marginRight: 8 },
  sections: { gap: 14, padding: 14 },
});
