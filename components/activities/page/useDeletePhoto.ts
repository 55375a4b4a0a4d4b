import type { ViewedMedia } from '@/components/media/ActivityPhotoViewer';
import type { ActivityMediaItem } from '@/lib/activities/activityParts';
import { deletePhoto } from '@/lib/activities/requests';
import { useAction } from '@/lib/ui/useAction';

/** Deletes the photo in view. The viewer then shows the next one. */
export function useDeletePhoto(
  activityId: string,
  photos: ActivityMediaItem[],
  onChange: (photos: ActivityMediaItem[]) => void,
  view: (next: (index: number | null) => number | null) => void,
) {
  const remove = useAction(
    async ({ id }: ViewedMedia, index: number) => {
      await deletePhoto(activityId, String(id));
      const left = photos.filter((photo) => photo.id !== String(id));
      onChange(left);
      // A viewer that has been closed meanwhile stays closed.
      view((shown) => (shown === null || left.length === 0 ? null : Math.min(index, left.length - 1)));
    },
    {
      question: {
        title: 'Delete photo?',
        message: 'This photo will be removed from the activity.',
        yes: 'Delete',
        isDestructive: true,
      },
      failure: { title: 'Could not delete photo', message: 'Please check your connection and try again.' },
    },
  );
  return remove.run;
}
