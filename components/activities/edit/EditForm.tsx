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
  const { bottom } = useSafeAreaInsets();
  const [isBinned, setBinned] = useState(false);
  useLeaveGuard(!isBinned && hasChanges(form, saved), askToLeave, { asksWhenSessionEnds: true });
  const screen = useNavigation();
  const leave = useRunWhenFocused();

  const save = useAction(
    async () => {
      const problem = problemWith(form);
      if (problem) return dialog.tell(...problem);
      if (!(await editor.save())) {
        return dialog.tell('No changes', 'There are no activity changes to save.');
      }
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
        <MediaSection editor={editor} />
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
