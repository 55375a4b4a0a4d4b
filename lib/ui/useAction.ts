import { useEffect, useRef, useState } from 'react';
import { apiErrorMessage } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import { confirm, type Question } from '@/lib/confirm';
import { dialog } from '@/platform/dialog';

interface FailureText {
  title: string;
  message: string;
  isFixed?: boolean;
}

interface ActionOptions<Arguments extends unknown[]> {
  /** Asked before anything happens; null when there is nothing to ask this time. */
  question?: Question | ((...args: Arguments) => Question | null);
  /** The alert shown on failure: with the failure's own message when it is fit to show, unless the text is fixed. */
  failure: FailureText | ((...args: Arguments) => FailureText);
  /** Shows the result at once; what it returns takes it back when the action fails. */
  early?: (...args: Arguments) => () => void;
  /** A failure is told even when the sheet or screen of the button has closed meanwhile, unless this says otherwise. */
  isQuietOnceClosed?: boolean;
}

/** A button's action: one at a time, with a busy mark, and an alert when it fails. */
export function useAction<Arguments extends unknown[]>(
  action: (...args: Arguments) => Promise<unknown>,
  { question, failure, early, isQuietOnceClosed = false }: ActionOptions<Arguments>,
) {
  const [busyWith, setBusyWith] = useState<Arguments | null>(null);
  const running = useRef(false);
  const shown = useRef(true);
  useEffect(() => {
    shown.current = true;
    return () => {
      shown.current = false;
    };
  }, []);

  function tell(error: unknown, args: Arguments) {
    if (isCancelled(error) || (isQuietOnceClosed && !shown.current)) return;
    const { title, message, isFixed } = typeof failure === 'function' ? failure(...args) : failure;
    void dialog.tell(title, isFixed ? message : apiErrorMessage(error, message));
  }

  async function act(args: Arguments) {
    const asked = typeof question === 'function' ? question(...args) : question;
    if (asked && !(await confirm(asked))) return;
    setBusyWith(args);
    const takeBack = early?.(...args);
    const work = async () => action(...args);
    await work().catch((error) => {
      takeBack?.();
      throw error;
    });
  }

  async function run(...args: Arguments) {
    if (running.current) return;
    running.current = true;
    await act(args)
      .catch((error) => tell(error, args))
      .finally(() => {
        running.current = false;
        setBusyWith(null);
      });
  }
  return {
    run,
    isBusy: busyWith !== null,
    /** What the running action was given: one action for all rows of a list shows which of them it is about. */
    busyWith,
  };
}
