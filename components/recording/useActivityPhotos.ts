import { useEffect, useRef, useState } from 'react';
import { COPYING_LIMIT_MS } from '@/lib/files/pickedFiles';
import { hasRoomForPhoto, pickActivityPhotos, withPhotos } from '@/lib/recording/activityPhotos';
import { deleteTemporaryCacheFile, deleteTemporaryCacheFiles } from '@/lib/storage/temporaryFiles';
import { useAction } from '@/lib/ui/useAction';
import { appState } from '@/platform/appState';
import { files } from '@/platform/files';
import { photos } from '@/platform/photos';

const MAX_SUGGESTED = 30;
/** The camera's clock may be ahead. */
const CLOCK_TOLERANCE_MS = 120_000;

const NONE: string[] = [];
const ignore = () => {};

/** Whether the limit has passed since the picker closed. */
function useIsLate(isPicking: boolean) {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    if (!isPicking) return;
    let timer: ReturnType<typeof setTimeout>;
    function start() {
      clearTimeout(timer);
      setLate(false);
      timer = setTimeout(setLate, COPYING_LIMIT_MS, true);
    }
    start();
    // The app comes back to the front when the picker closes.
    const forget = appState.subscribe(start);
    return () => {
      clearTimeout(timer);
      forget();
    };
  }, [isPicking]);
  return isLate;
}

/** The photos of a walk that is about to be saved. */
export function useActivityPhotos(activityStartMs: number, unsent: readonly string[] = NONE) {
  const [added, setAdded] = useState<string[]>([...unsent]);
  const [suggested, setSuggested] = useState<string[]>([]);
  const [areMissing, setMissing] = useState(false);
  const isOpen = useRef(false);

  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  useEffect(() => {
    // A browser forgets chosen photos when the page is reloaded. Leave them out, so that the user can add them again.
    for (const photo of unsent) {
      const forget = () => {
        setAdded((before) => before.filter((other) => other !== photo));
        setMissing(true);
      };
      files.info(photo).then(({ exists }) => exists || forget(), ignore);
    }
  }, [unsent]);

  useEffect(() => {
    photos
      .takenBetween({ from: activityStartMs, to: Date.now() + CLOCK_TOLERANCE_MS, max: MAX_SUGGESTED })
      .then((found) => setSuggested(found.map(({ uri }) => uri)))
      // Suggestions are optional. There may be no photo library, or no permission to read it.
      .catch(() => {});
  }, [activityStartMs]);

  const picking = useAction(
    async () => {
      const chosen = await pickActivityPhotos(added);
      if (isOpen.current) setAdded((before) => withPhotos(before, chosen));
      else await deleteTemporaryCacheFiles(chosen);
    },
    {
      failure: {
        title: 'Photos unavailable',
        message: 'Could not open your photo library. Please try again.',
      },
    },
  );
  const isLate = useIsLate(picking.isBusy);

  return {
    added,
    // The form may have been opened before, with photos that are added already.
    suggested: suggested.filter((photo) => !added.includes(photo)),
    /** Whether photos that were chosen earlier no longer exist. */
    areMissing,
    pickPhoto: picking.run,
    isPicking: picking.isBusy,
    /** Whether the walk should wait for photos that the phone is still copying. */
    isAwaited: picking.isBusy && !isLate,
    addSuggested(photo: string) {
      if (hasRoomForPhoto(added)) setAdded(withPhotos(added, [photo]));
    },
    remove(photo: string) {
      setAdded(added.filter((other) => other !== photo));
      // The user has decided against this photo, so don't suggest it again.
      setSuggested(suggested.filter((other) => other !== photo));
      void deleteTemporaryCacheFile(photo);
    },
  };
}
