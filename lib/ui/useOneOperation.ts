import { useRef, useState } from 'react';
import { apiErrorMessage } from '@/lib/api/client';

/** Ends an operation after which the screen is replaced: the form stays locked until then. */
export const LEAVING = Symbol('leaving');

/**
 * A form runs one operation at a time, and says in one message what the last one came to. A start during another
 * operation does nothing.
 */
export function useOneOperation<Kind extends string>() {
  const [running, setRunning] = useState<Kind | null>(null);
  const [message, setMessage] = useState('');
  // Two taps can come before the form is drawn again.
  const isRunning = useRef(false);

  /** The work resolves to what the walker should be told, if anything. A failure without words of its own gets these. */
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
