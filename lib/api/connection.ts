import { createStore } from 'zustand/vanilla';
import { network } from '@/platform/network';
import { hadNoReply, isCancelled } from './errors';

/** Whether requests get answers. On many hills a phone shows signal that lets nothing through. */
export const connection = createStore(() => ({ isUnresponsive: false }));

/** Whether a request is likely to get an answer. */
export const isServiceReachable = () => network.isOnline() && !connection.getState().isUnresponsive;

/**
 * Calls the listener when it is worth asking again: the phone is back online, or the service has answered
 * after a silence. Returns the function that stops this.
 */
export function onConnectionRestored(listener: () => void): () => void {
  const stops = [
    network.subscribe((isOnline) => {
      if (isOnline) listener();
    }),
    connection.subscribe(({ isUnresponsive }, before) => {
      if (before.isUnresponsive && !isUnresponsive) listener();
    }),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

let answers = 0;

function markResponsive() {
  answers += 1;
  connection.setState({ isUnresponsive: false });
}

/**
 * Updates `connection` with the result of a request. A missing answer only counts as silence if no other
 * request has been answered in the meantime. After a timeout, `check` sends another request to find out,
 * since the service may only be slow with this one.
 */
export function trackResponse(request: Promise<unknown>, check?: () => void) {
  const before = answers;
  request.then(markResponsive, (error) => {
    if (isCancelled(error)) return;
    if (!hadNoReply(error)) return markResponsive();
    if (answers !== before || connection.getState().isUnresponsive) return;
    if (check && error.kind === 'timed out') check();
    else connection.setState({ isUnresponsive: true });
  });
}
