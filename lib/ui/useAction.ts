import { useEffect, useRef, useState } from 'react';
import { apiErrorMessage } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import { confirm, type Question } from '@/lib/confirm';
import { dialog } from '@/platform/dialog';

interface FailureText {
  title: string;
  message: string;
  overridesErrorMessage?: boolean;
}

interface ActionOptions<Arguments extends unknown[]> {
  /** A question to ask before the action. Null means that there is nothing to ask this time. */
  question?: Question | ((...args: Arguments) => Question | null);
  /**
   * The alert after a failure. The error's own message replaces this one if it suits users, unless
   * `overridesErrorMessage` is set.
   */
  failure: FailureText | ((...args: Arguments) => FailureText);
  /** Shows the result at once. The function that it returns undoes this if the action fails. */
  optimisticUpdate?: (...args: Arguments) => () => void;
  /** Shows no alert if the button's screen or sheet has closed by then. By default, it is shown anyway. */
  skipsAlertOnceClosed?: boolean;
}

/** Runs a button's action: one at a time, with a busy state, and an alert if it fails. */
export function useAction<Arguments extends unknown[]>(
  action: (...args: Arguments) => Promise<unknown>,
  { question, failure, optimisticUpdate, skipsAlertOnceClosed = false }: ActionOptions<Arguments>,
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
    if (isCancelled(error) || (skipsAlertOnceClosed && !shown.current)) return;
    const { title, message, overridesErrorMessage } =
      typeof failure === 'function' ? failure(...args) : failure;
    void dialog.tell(title, overridesErrorMessage ? message : apiErrorMessage(error, message));
  }

  async function act(args: Arguments) {
    const asked = typeof question === 'function' ? question(...args) : question;
    if (asked && !(await confirm(asked))) return;
    setBusyWith(args);
    const takeBack = optimisticUpdate?.(...args);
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
    /** The arguments of the running action. If all rows of a list share it, they tell which row is busy. */
    busyWith,
  };
}
