import ImagePlus from 'lucide-react-native/icons/image-plus';
import { useState } from 'react';
import { useStore } from 'zustand';
import { PendingPhotosNote } from '@/components/activities/PendingPhotosNote';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { PickedFiles } from '@/components/ui/PickedFiles';
import { Text } from '@/components/ui/Text';
import type { ActivityEditor } from '@/lib/activities/activityEditor';
import { createMediaPicker } from '@/lib/activities/mediaPicker';
import { useAction } from '@/lib/ui/useAction';
import { MediaRow } from './MediaRow';

export function MediaSection({ editor }: { editor: ActivityEditor }) {
  const [picker] = useState(() => createMediaPicker(editor.id));
  const media = useStore(editor.store, ({ form }) => form.media);
  const { files, isLocked } = useStore(picker.list.store);
  const choose = useAction(picker.choose, {
    failure: {
      title: 'Media unavailable',
      message: 'Could not open your photo library. Please try again.',
    },
  });
  const upload = useAction(picker.send, {
    failure: { title: 'Upload failed', message: 'Could not upload media. Please try again.' },
  });
  return (
    <Card title="Photos & Videos">
      {media.map((item, index) => (
        <MediaRow key={item.id} item={item} index={index} count={media.length} editor={editor} />
      ))}
      {files.length > 0 ? (
        <PickedFiles list={picker.list} noun="photo" />
      ) : (
        <PendingPhotosNote activityId={editor.id} />
      )}
      <Button
        kind="outline"
        Icon={ImagePlus}
        label={
          isLocked ? 'Uploading…' : media.length > 0 ? 'Add More Photos / Videos' : 'Upload Photos & Videos'
        }
        isBusy={choose.isBusy || upload.isBusy}
        // Also uploads what was chosen just before the form was closed. An alert tells if that fails.
        onPress={() => choose.run().then(upload.run)}
      />
      {media.length > 0 && <Text look="small">Captions and order are stored when you save changes.</Text>}
    </Card>
  );
}
