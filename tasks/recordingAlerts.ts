import { pendingPhotosText, refusedPhotosText } from '@/lib/activities/pendingPhotos';
import { singleFlight } from '@/lib/async';
import { confirm } from '@/lib/confirm';
import { countWithNoun, roundHalfUp } from '@/lib/ui/format';
import { dialog } from '@/platform/dialog';

const paragraphs = (...texts: (string | false)[]) => texts.filter(Boolean).join('\n\n');

export function askToDiscardEmpty(elapsedSeconds: number, rejectReasons: string): Promise<boolean> {
  const minutes = Math.floor(elapsedSeconds / 60);
  const message = paragraphs(
    minutes < 1
      ? 'No movement has been recorded yet.'
      : `No movement was recorded after ${countWithNoun(minutes, 'minute')}.`,
    rejectReasons,
    'Would you like to discard this activity?',
  );
  return confirm({
    title: 'No GPS Data Recorded',
    message,
    yes: 'Discard',
    no: 'Keep Recording',
    isDestructive: true,
  });
}

/**
 * The walk may have ended before the gap, for example if the phone was in a car on the way home. So the user
 * can leave out the time after the gap, unless `secondsSince` is null.
 */
export function askToStopWithGap(gapSeconds: number, secondsSince: number | null) {
  const minutes = Math.max(2, roundHalfUp(gapSeconds / 60));
  const since = secondsSince !== null && countWithNoun(Math.max(1, roundHalfUp(secondsSince / 60)), 'minute');
  const message = paragraphs(
    `There was a ${minutes}-minute gap between recorded GPS points. If you moved during that time, part of your route may be missing. Saving keeps only the points that were recorded.`,
    since && `If your walk ended before the gap, choose End Before Gap to leave out the ${since} after it.`,
  );
  return dialog.ask('Check this GPS gap', message, [
    { answer: 'keep', text: 'Keep Recording', style: 'cancel' },
    ...(since ? [{ answer: 'end before', text: 'End Before Gap' } as const] : []),
    { answer: 'go on', text: 'Stop Anyway', style: 'destructive' },
  ]);
}

export const askToDiscard = (): Promise<boolean> =>
  confirm({
    title: 'Discard activity?',
    message: 'This recording and its captured route will be permanently deleted.',
    yes: 'Discard',
    no: 'Keep activity',
    isDestructive: true,
  });

/** For a save that may succeed later: asks whether to postpone it, so that another walk can be recorded. */
export const askToPostponeSave = (failure: string): Promise<boolean> =>
  confirm({ title: 'Save Failed', message: failure, yes: 'Save Later', no: 'OK' });

export const alertSavePostponed = (isKept: boolean) =>
  void dialog.tell(
    isKept ? 'Kept on this phone' : 'Could not keep this activity for later',
    isKept
      ? 'You can record another activity now. This one will be ready to save when you next open Scarrowden with signal.'
      : 'Your phone may be out of space. The activity is still here.',
  );

/** On an almost full phone, this may happen many times before the user looks. One message is enough. */
export const alertStorageFailure = singleFlight(() =>
  dialog.tell(
    'Your phone can’t store this walk',
    'It may be out of space. Free some up now. Until you do, you will lose your route if Scarrowden closes.',
  ),
);

/** Tells the user what went wrong while stopping, if anything did. */
export function alertStopProblem({ isClosed, isKept }: { isClosed: boolean; isKept: boolean }) {
  if (!isKept) {
    void dialog.tell(
      'Save this activity now',
      'Your phone could not store a copy of this route. It may be out of space. Tap Review & Save before you close Scarrowden.',
    );
  } else if (!isClosed) {
    void dialog.tell(
      'Recording stopped safely',
      'Scarrowden had trouble closing the GPS service, but your captured route has been preserved. Tap Review & Save.',
    );
  }
}

export function alertDiscardProblem({ isClosed, isCleared }: { isClosed: boolean; isCleared: boolean }) {
  if (!isCleared) {
    void dialog.tell(
      'Local recording copy not cleared',
      'The activity is gone from this screen, but Scarrowden could not remove its recovery copy. Close and reopen Scarrowden before starting another recording.',
    );
  } else if (!isClosed) {
    void dialog.tell(
      'GPS service still running',
      'The activity has been discarded, but Scarrowden had trouble closing the GPS service. If the recording notification stays, close and reopen Scarrowden.',
    );
  }
}

export function alertSaveProblem({
  photoFailures,
  pendingPhotoCount,
  isCleared,
}: {
  photoFailures: string[];
  pendingPhotoCount: number;
  isCleared: boolean;
}) {
  const warning = paragraphs(
    photoFailures.length > 0 && refusedPhotosText(photoFailures),
    pendingPhotoCount > 0 && pendingPhotosText(pendingPhotoCount),
    !isCleared &&
      'Scarrowden could not clear the local recovery copy. The activity is saved, but restart Scarrowden before recording again.',
  );
  if (warning) void dialog.tell('Activity saved with a warning', warning);
}

export function alertGpsRestart(isTrying: boolean) {
  if (isTrying) {
    void dialog.tell(
      'Trying GPS again',
      'Keep Scarrowden visible while it reacquires your position. Your existing route is safe.',
    );
  } else {
    void dialog.tell(
      'GPS could not be restarted',
      'Your phone can’t find your position right now. Your existing route is safe. Check that location is turned on, then try again.',
    );
  }
}
