import { createStore } from 'zustand/vanilla';
import { ApiError, apiErrorMessage, jsonBody } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import { appState } from '@/platform/appState';
import { dialog } from '@/platform/dialog';
import {
  EMPTY_THREAD,
  hasMessage,
  isContiguous,
  readThread,
  type Thread,
  withLatest,
  withOlder,
} from './thread';

const REFRESH_MS = 5000;
const OLDER_PAGE = 100;
const NOT_LOADED = 'This conversation could not be loaded. Check your connection and try again.';

interface ChatState {
  thread: Thread;
  status: 'loading' | 'ready' | 'error';
  /** Why loading failed, as text for the user. */
  message: string;
  isLoadingOlder: boolean;
  hasOlderFailed: boolean;
}

interface Outgoing {
  content: string;
  mediaUrl?: string;
  mediaType?: string;
  sharedRouteId?: number;
}

interface Options {
  conversationId: string;
  /** The message to scroll to when the chat opens, or null. */
  targetMessageId: string | null;
  /** Called when the conversation no longer exists for this user. */
  onUnavailable: () => void;
  keys: { text: IdempotencyKeys; route: IdempotencyKeys };
}

/** An open conversation. Checks for new messages while the chat is on screen, and sends messages. */
export function createChat({ conversationId, targetMessageId, onUnavailable, keys }: Options) {
  const path = `/messages/${encodeURIComponent(conversationId)}`;
  const store = createStore<ChatState>(() => ({
    thread: EMPTY_THREAD,
    status: 'loading',
    message: '',
    isLoadingOlder: false,
    hasOlderFailed: false,
  }));
  const { getState, setState } = store;
  /** The newest messages, kept while there is a gap between them and the messages on screen. */
  let newest: Thread | null = null;
  let isTargetDone = targetMessageId === null;
  let isClosed = false;
  let isLooking = false;
  let running: Promise<void> | null = null;
  let isAskedAgain = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let current = new AbortController();

  const ask = async (query = '') =>
    readThread(await fetchJsonAsUser(path + query, { signal: current.signal }));
  const askOlder = (cursor: number) => ask(`?beforeMessageId=${cursor}&limit=${OLDER_PAGE}`);
  const show = (thread: Thread) => {
    if (!isClosed) setState({ thread, status: 'ready', message: '' });
  };

  /** Loads the messages around the target message, or the newest messages if the target no longer exists. */
  async function loadTarget() {
    isTargetDone = true;
    try {
      const around = await ask(`?messageId=${encodeURIComponent(targetMessageId!)}`);
      if (hasMessage(around, targetMessageId!)) return show(around);
    } catch (error) {
      if (!(error instanceof ApiError && error.status === 404)) {
        isTargetDone = false;
        throw error;
      }
    }
    await loadLatest();
  }

  /** Loads the newest messages, then older pages until they connect to the messages on screen. */
  async function loadLatest() {
    const latest = await ask();
    newest = newest && isContiguous(newest, latest) ? withLatest(newest, latest) : latest;
    while (getState().thread.messages.length > 0 && !isContiguous(getState().thread, newest)) {
      newest = withOlder(newest, await askOlder(newest.olderCursor!));
    }
    const { thread } = getState();
    const joined = withLatest(thread, newest);
    newest = null;
    show(joined);
  }

  async function loadConversationMessages() {
    try {
      await (isTargetDone ? loadLatest() : loadTarget());
    } catch (error) {
      // Once messages are on screen, a failed refresh is ignored. The next one follows soon.
      if (isClosed || getState().status === 'ready') return;
      if (error instanceof ApiError && error.status === 404) return onUnavailable();
      setState({ status: 'error', message: apiErrorMessage(error, NOT_LOADED) });
    }
  }

  /**
   * Runs one load at a time. A call during a load starts another one afterwards, because the running load may
   * miss the latest change.
   */
  function refresh(): Promise<void> {
    clearTimeout(timer);
    if (running) {
      isAskedAgain = true;
      return running;
    }
    running = (async () => {
      do {
        isAskedAgain = false;
        await loadConversationMessages();
      } while (isAskedAgain && !isClosed);
      running = null;
      if (isLooking) timer = setTimeout(refreshInFront, REFRESH_MS);
    })();
    return running;
  }

  async function loadOlder() {
    const { thread, isLoadingOlder } = getState();
    if (isLoadingOlder || thread.olderCursor === null) return;
    setState({ isLoadingOlder: true, hasOlderFailed: false });
    try {
      const older = await askOlder(thread.olderCursor);
      if (!isClosed) setState({ thread: withOlder(getState().thread, older) });
    } catch {
      if (!isClosed) {
        setState({ hasOlderFailed: true });
        void dialog.tell('Could not load older messages', 'Please check your connection and try again.');
      }
    }
    setState({ isLoadingOlder: false });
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
    /** Marks the chat as on screen until the returned function is called. */
    markOnScreen() {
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
    /** For the list, which calls this at every change of its height. After a failure, it waits for the user's retry. */
    async loadOlderMessages() {
      if (!getState().hasOlderFailed) await loadOlder();
    },
    retryOlderMessages: loadOlder,
    /** Resolves to whether the service accepted the message. Shows an alert if it didn't. */
    async sendMessage({ content, ...attached }: Outgoing): Promise<boolean> {
      const body = jsonBody({ content: content || null, ...attached });
      const itsKeys = attached.sharedRouteId ? keys.route : keys.text;
      try {
        // The service may have received the message even though its answer was lost. With the same key, a
        // retry doesn't post the message twice.
        await requestAsUser(path, await itsKeys.add(body, body.body));
      } catch (error) {
        // Shown even after the user has left the chat. Nothing else tells them that the message wasn't sent.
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
