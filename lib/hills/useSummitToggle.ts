import { useRef, useState } from 'react';
import { apiErrorMessage } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import { dialog } from '@/platform/dialog';
import type { HillListFell } from './hillRow';
import { toggleManualSummit } from './summits';

/**
 * State for the summit buttons of a list. Requests for several hills can run at the same time, but only one for each
 * hill. `onCounted` receives the change in the number of summited hills.
 */
export function useSummitToggle(onCounted: (change: number) => void = () => {}) {
  const [busy, setBusy] = useState<ReadonlySet<string>>(new Set());
  const running = useRef(new Set<string>());

  async function toggle(hill: HillListFell) {
    if (running.current.has(hill.id)) return;
    running.current.add(hill.id);
    setBusy(new Set(running.current));
    await toggleManualSummit(hill)
      .then(onCounted)
      .catch((error) => {
        if (isCancelled(error)) return;
        console.warn('[toggleManualSummit]', error);
        void dialog.tell('Could not update summit', apiErrorMessage(error, 'Please try again.'));
      })
      .finally(() => {
        running.current.delete(hill.id);
        setBusy(new Set(running.current));
      });
  }
  return { toggle, isBusy: ({ id }: HillListFell) => busy.has(id) };
}
