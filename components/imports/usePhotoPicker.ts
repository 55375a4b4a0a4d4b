import type { PickedFile, PickedFiles } from '@/lib/files/pickedFiles';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';
import { photos } from '@/platform/photos';

const CHOICES = {
  photo: { kinds: ['image'], failure: 'Photos unavailable' },
  file: { kinds: ['image', 'video'], failure: 'Gallery unavailable' },
} as const;

/**
 * Adds photos, or photos and videos, to a list. With `replaces`, each choice takes the place of the one before. An
 * alert says how many were too large.
 */
export function usePhotoPicker(
  list: Pick<PickedFiles, 'choose'>,
  noun: keyof typeof CHOICES,
  { replaces = false } = {},
) {
  const { kinds, failure } = CHOICES[noun];
  const adding = useAction(
    async (choose: (max: number) => Promise<PickedFile[]>) => {
      const refused = await list.choose(choose, { replaces });
      const count = refused?.tooLarge.length ?? 0;
      if (count === 0) return;
      const those = count === 1 ? `1 ${noun} is` : `${count} ${noun}s are`;
      await dialog.tell(`Some ${noun}s are too large`, `${those} larger than 20 MB and cannot be added.`);
    },
    {
      failure: { title: failure, message: 'Could not open your photo library. Please try again.' },
      skipsAlertOnceClosed: true,
    },
  );
  return {
    isBusy: adding.isBusy,
    pick: () => adding.run((max) => photos.pick({ kinds, max })),
    /** Adds a file that was found without the picker, such as a suggested photo. */
    add: (file: PickedFile) => adding.run(async () => [file]),
  };
}
