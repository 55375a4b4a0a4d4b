import type { AuthSessions } from './authSession.types';

// The windows talk over a channel: a window that has been to another site may have lost the one that opened it.
const CHANNEL = 'scarrowden-sign-in';
const ANSWER_LIMIT_MS = 1000;

type Message = { address: string } | { isTaken: true };

export const authSession = {
  open: (page) =>
    new Promise((resolve) => {
      const address = `${page}&client=browser`;
      const popup = window.open(address, '_blank', 'popup,width=480,height=680');
      // A browser that allows no second window: this one goes there, and comes back at the callback screen.
      if (!popup) return window.location.assign(address);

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
      // On another site's page the popup may look closed from here, but then it has the focus.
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
