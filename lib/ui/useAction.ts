import { useEffect, useRef, useState } from 'react';
import { apiErrorMessage } from '@/lib/api/client';
import { dialog } from '@/platform/dialog';

interface ActionOptions<Arguments extends unknown[]> {
  /** The alert shown on failure, with the failure's own message when it is fit to show. */
  failure: { title: string; message: string };
  /** Shows the result at once; what it returns takes it back when the action fails. */
  early?: (...args: Arguments) => () => void;
}

/** A button's action: one at a time, with a busy mark, and an alert when it fails. */
export function useAction<Arguments extends unknown[]>(
  action: (...args: Arguments) => Promise<void>,
  { failure, early }: ActionOptions<Arguments>,
) {
  const [isBusy, setBusy] = useState(false);
  const running = useRef(false);
  const shown = useRef(true);
  useEffect(() => {
    shown.current = true;
    return () => {
      shown.current = false;
    };
  }, []);

  async function run(...args: Arguments) {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    const takeBack = early?.(...args);
    try {
      await action(...args);
    } catch (error) {
      takeBack?.();
      if (shown.current) void dialog.tell(failure.title, apiErrorMessage(error, failure.message));
    } finally {
      running.current = false;
      setBusy(false);
    }
  }
  return { run, isBusy };
}
