import { createStore } from 'zustand/vanilla';
import { network } from '@/platform/network';
import { hadNoReply, isCancelled } from './errors';

/** Whether requests get answers. On many hills a phone shows signal that lets nothing through. */
export const line = createStore(() => ({ isSilent: false }));

/** Whether a request is likely to get an answer. */
export const mayGetThrough = () => network.isOnline() && !line.getState().isSilent;

/**
 * Calls the listener when it is worth asking again: the phone is back online, or the service has answered
 * after a silence. Returns the function that stops this.
 */
export function whenLineReturns(listener: () => void): () => void {
  const stops = [
    network.subscribe((isOnline) => {
      if (isOnline) listener();
    }),
    line.subscribe(({ isSilent }, before) => {
      if (before.isSilent && !isSilent) listener();
    }),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

let answers = 0;

function heard() {
  answers += 1;
  line.setState({ isSilent: false });
}

/**
 * Updates `line` with the result of a request. A missing answer only counts as silence if no other request
 * has been answered in the meantime. After a timeout, `check` sends another request to find out, since the
 * service may only be slow with this one.
 */
export function listen(request: Promise<unknown>, check?: () => void) {
  const before = answers;
  request.then(heard, (error) => {
    if (isCancelled(error)) return;
    if (!hadNoReply(error)) return heard();
    if (answers !== before || line.getState().isSilent) return;
    if (check && error.kind === 'timed out') check();
    else line.setState({ isSilent: true });
  });
}
