import { useRef, useState } from 'react';
import { apiErrorMessage } from '@/lib/api/client';

/** An operation returns this when it leaves the screen. The form stays locked until the screen is gone. */
export const LEAVING = Symbol('leaving');

/**
 * For a form that runs one operation at a time and shows the result of the last one as a message. While an
 * operation is running, `run` ignores further calls.
 */
export function useFormOperation<Kind extends string>() {
  const [running, setRunning] = useState<Kind | null>(null);
  const [message, setMessage] = useState('');
  // A ref, because a second tap can come before the next render.
  const isRunning = useRef(false);

  /** `work` can resolve to a message for the user. `failure` is for errors without a message of their own. */
  async function run(
    kind: Kind,
    work: () => Promise<string | undefined | typeof LEAVING>,
    failure = 'Please try again.',
  ) {
    if (isRunning.current) return;
    isRunning.current = true;
    setRunning(kind);
    setMessage('');
    const ending = await work().catch((error) => apiErrorMessage(error, failure));
    if (ending === LEAVING) return;
    isRunning.current = false;
    setRunning(null);
    if (ending) setMessage(ending);
  }
  return { running, message, setMessage, run };
}
