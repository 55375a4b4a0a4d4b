import { createStore } from 'zustand/vanilla';
import { ApiError, apiErrorMessage, jsonBody } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import type { RequestKeys } from '@/lib/api/requestKey';
import { askAsUser, requestAsUser } from '@/lib/session/asUser';
import { appState } from '@/platform/appState';
import { dialog } from '@/platform/dialog';
import { EMPTY_THREAD, holds, meets, readThread, type Thread, withLatest, withOlder } from './thread';

const REFRESH_MS = 5000;
const OLDER_PAGE = 100;
const NOT_LOADED = 'This conversation could not be loaded. Check your connection and try again.';

interface ChatState {
  /** What is shown. */
  thread: Thread;
  status: 'loading' | 'ready' | 'error';
  /** Why nothing could be loaded. */
  message: string;
  isLoadingOlder: boolean;
}

interface Outgoing {
  content: string;
  mediaUrl?: string;
  mediaType?: string;
  sharedRouteId?: number;
}

interface Options {
  conversationId: string;
  /** A message to open at, or null. */
  targetId: string | null;
  /** The conversation is no longer there for this user. */
  onUnavailable: () => void;
  keys: { text: RequestKeys; route: RequestKeys };
}

/** One conversation while it is open: asks for what is new while somebody looks, and sends. */
export function createChat({ conversationId, targetId, onUnavailable, keys }: Options) {
  const path = `/messages/${encodeURIComponent(conversationId)}`;
  const store = createStore<ChatState>(() => ({
    thread: EMPTY_THREAD,
    status: 'loading',
    message: '',
    isLoadingOlder: false,
  }));
  const { getState, setState } = store;
  /** The newest messages, as long as they don't yet meet those that are shown. */
  let newest: Thread | null = null;
  let isTargetDone = targetId === null;
  let isClosed = false;
  let isLooking = false;
  let running: Promise<void> | null = null;
  let isAskedAgain = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let current = new AbortController();

  const ask = async (query = '') => readThread(await askAsUser(path + query, { signal: current.signal }));
  const askOlder = (cursor: number) => ask(`?beforeMessageId=${cursor}&limit=${OLDER_PAGE}`);
  const show = (thread: Thread) => {
    if (!isClosed) setState({ thread, status: 'ready', message: '' });
  };

  /** The stretch around the message that was asked for. Where it has gone, the newest ones do. */
  async function loadTarget() {
    isTargetDone = true;
    try {
      const around = await ask(`?messageId=${encodeURIComponent(targetId!)}`);
      if (holds(around, targetId!)) return show(around);
    } catch (error) {
      if (!(error instanceof ApiError && error.status === 404)) {
        isTargetDone = false;
        throw error;
      }
    }
    await loadLatest();
  }

  /** What lies between the shown messages and the newest ones is fetched from the new end, until they meet. */
  async function loadLatest() {
    const latest = await ask();
    newest = newest && meets(newest, latest) ? withLatest(newest, latest) : latest;
    while (getState().thread.messages.length > 0 && !meets(getState().thread, newest)) {
      newest = withOlder(newest, await askOlder(newest.olderCursor!));
    }
    const { thread } = getState();
    const joined = withLatest(thread, newest);
    newest = null;
    show(joined);
  }

  async function load() {
    try {
      await (isTargetDone ? loadLatest() : loadTarget());
    } catch (error) {
      // Once there is something to read, a failure is only a moment without news.
      if (isClosed || getState().status === 'ready') return;
      if (error instanceof ApiError && error.status === 404) return onUnavailable();
      setState({ status: 'error', message: apiErrorMessage(error, NOT_LOADED) });
    }
  }

  /** One load at a time. What happened during one may be missing in it, so another follows. */
  function refresh(): Promise<void> {
    clearTimeout(timer);
    if (running) {
      isAskedAgain = true;
      return running;
    }
    running = (async () => {
      do {
        isAskedAgain = false;
        await load();
      } while (isAskedAgain && !isClosed);
      running = null;
      if (isLooking) timer = setTimeout(refreshInFront, REFRESH_MS);
    })();
    return running;
  }

  function refreshInFront() {
    if (isLooking && appState.current() === 'active') void refresh();
  }

  return {
    store,
    refresh,
    retryConversationLoad() {
      setState({ status: 'loading' });
      void refresh();
    },
    /** The chat is in front, until the operation is called that this returns. */
    look() {
      isLooking = true;
      refreshInFront();
      const unsubscribe = appState.subscribe(refreshInFront);
      return () => {
        isLooking = false;
        clearTimeout(timer);
        unsubscribe();
      };
    },
    open() {
      isClosed = false;
      current = new AbortController();
      return () => {
        isClosed = true;
        current.abort();
      };
    },
    async loadOlderMessages() {
      const { thread, isLoadingOlder } = getState();
      if (isLoadingOlder || thread.olderCursor === null) return;
      setState({ isLoadingOlder: true });
      try {
        const older = await askOlder(thread.olderCursor);
        if (!isClosed) setState({ thread: withOlder(getState().thread, older) });
      } catch {
        const text = 'Please check your connection and try again.';
        if (!isClosed) void dialog.tell('Could not load older messages', text);
      }
      setState({ isLoadingOlder: false });
    },
    /** Whether the service has taken it; tells the user when not. */
    async sendMessage({ content, ...attached }: Outgoing): Promise<boolean> {
      const body = jsonBody({ content: content || null, ...attached });
      const itsKeys = attached.sharedRouteId ? keys.route : keys.text;
      try {
        // Only the answer may have been lost: the same message sent again is the same message.
        await requestAsUser(path, await itsKeys.add(body, body.body));
      } catch (error) {
        // Told even after the chat was left: nothing else would show that the message never arrived.
        if (!isCancelled(error)) {
          void dialog.tell('Message not sent', apiErrorMessage(error, 'Please try again.'));
        }
        return false;
      }
      itsKeys.renew();
      isTargetDone = true;
      void refresh();
      return true;
    },
  };
}

export type Chat = ReturnType<typeof createChat>;
