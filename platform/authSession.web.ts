import type { AuthSessions } from './authSession.types';

// The windows talk over a channel, because a window that has visited another site may have lost its `opener`.
const CHANNEL = 'scarrowden-sign-in';
const ANSWER_LIMIT_MS = 1000;

type Message = { address: string } | { isTaken: true };

export const authSession = {
  open: (page) =>
    new Promise((resolve) => {
      const address = `${page}&client=browser`;
      const popup = window.open(address, '_blank', 'popup,width=480,height=680');
      // If the browser blocks the popup, this window visits the page, and returns to the callback screen.
      if (!popup) {
        // After "Back", the browser may show this page just as it was, still waiting for an answer.
        addEventListener('pageshow', ({ persisted }) => persisted && resolve(null));
        return window.location.assign(address);
      }

      const channel = new BroadcastChannel(CHANNEL);
      const end = (result: string | null) => {
        clearInterval(watch);
        channel.close();
        resolve(result);
      };
      channel.onmessage = ({ data }: MessageEvent<Message>) => {
        if (!('address' in data)) return;
        channel.postMessage({ isTaken: true } satisfies Message);
        end(data.address);
      };
      // While the popup shows another site, it may wrongly count as closed. But then this page has no focus.
      const watch = setInterval(() => popup.closed && document.hasFocus() && end(null), 500);
    }),
  passOn: (address) =>
    new Promise((resolve) => {
      const channel = new BroadcastChannel(CHANNEL);
      const end = (isTaken: boolean) => {
        clearTimeout(limit);
        channel.close();
        resolve(isTaken);
        if (isTaken) window.close();
      };
      channel.onmessage = ({ data }: MessageEvent<Message>) => 'isTaken' in data && end(true);
      const limit = setTimeout(() => end(false), ANSWER_LIMIT_MS);
      channel.postMessage({ address } satisfies Message);
    }),
} satisfies AuthSessions;
