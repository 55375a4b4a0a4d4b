import { createStore } from 'zustand/vanilla';
import { requestCancelled } from '@/lib/api/errors';
import { createIdempotencyKeys, type IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { withTimeout } from '@/lib/async';
import { confirm } from '@/lib/confirm';
import { createAccountCheck } from '@/lib/session/onAccountChange';
import { deleteTemporaryCacheFile, deleteTemporaryCacheFiles } from '@/lib/storage/temporaryFiles';
import { activityUploadIsTooLarge } from './limits';

/**
 * How long a form waits for files that the phone is still copying. Without signal, one from an online album may never
 * come. Nor does a picker's answer if Android closes the app's screens while it is open.
 */
export const COPYING_LIMIT_MS = 60_000;

const GO_ON_WITHOUT = {
  title: 'Files not ready',
  message: 'The files that you chose last could not be loaded yet. Go on without them?',
  yes: 'Go on',
};

/** A file as the phone's pickers return it. */
export interface PickedFile {
  uri: string;
  name?: string;
  /** MIME type. */
  type?: string;
  /** Bytes. */
  size?: number;
  kind?: 'image' | 'video';
}

export interface ListedFile<Result = unknown> extends PickedFile {
  state: 'chosen' | 'sending' | 'sent' | 'failed';
  /** Idempotency keys for the upload. However often it is retried, the file arrives once. */
  keys: IdempotencyKeys;
  /** What the service answered. */
  result?: Result;
}

export interface PickedFilesState<Result = unknown> {
  files: ListedFile<Result>[];
  /** A picker is open. */
  isChoosing: boolean;
  /** The form is being sent, so the user can't change the list. Files that were chosen just before still join it. */
  isLocked: boolean;
}

/** Files that weren't added. Their temporary copies are already deleted. */
export interface RefusedFiles {
  unsuitable: PickedFile[];
  tooLarge: PickedFile[];
}

interface Options {
  /** How many the list may hold. */
  max: number;
  maxBytes: number | ((file: PickedFile) => number);
  /** Whether the service accepts this kind of file. */
  accepts?: (file: PickedFile) => boolean;
}

/**
 * The files that a form is going to send. The list owns their temporary copies and deletes each one when it
 * is no longer needed, even if the user leaves the form while a picker is open or files are being sent.
 */
export function createPickedFiles<Result = unknown>({ max, maxBytes, accepts = () => true }: Options) {
  const store = createStore<PickedFilesState<Result>>(() => ({
    files: [],
    isChoosing: false,
    isLocked: false,
  }));
  const { getState, setState } = store;
  let holds = 0;
  let isLeft = false;
  /**
   * The choice that is being made, until a form stops waiting for it. After the picker has closed, the phone still
   * copies the chosen files for a while.
   */
  let choice: Promise<unknown> | undefined;

  const limitOf = typeof maxBytes === 'function' ? maxBytes : () => maxBytes;
  const room = () => max - getState().files.length;
  const mark = (uri: string, part: Partial<ListedFile<Result>>) =>
    setState(({ files }) => ({
      files: files.map((file) => (file.uri === uri ? { ...file, ...part } : file)),
    }));

  async function clear() {
    const { files } = getState();
    setState({ files: [] });
    await deleteTemporaryCacheFiles(files.map(({ uri }) => uri));
  }

  async function add(
    picked: readonly PickedFile[],
    replaces: boolean,
    isSameAccount: () => boolean,
  ): Promise<RefusedFiles> {
    const refused: RefusedFiles = { unsuitable: [], tooLarge: [] };
    const fitting: PickedFile[] = [];
    for (const file of picked) {
      if (!accepts(file)) refused.unsuitable.push(file);
      else if (await activityUploadIsTooLarge(file.uri, file.size, limitOf(file)))
        refused.tooLarge.push(file);
      else fitting.push(file);
    }
    const { files } = getState();
    // Files that are being sent must stay. These have come too late.
    const isSending = holds > 0 && !choice;
    const replaced = replaces && !isSending && fitting.length > 0 ? files : [];
    const kept = files.filter((file) => !replaced.includes(file));
    // Nothing needs them any more if the form was left, unless it is being sent.
    const isWanted = isSameAccount() && (!isLeft || holds > 0);
    const added = isWanted ? fitting.slice(0, Math.max(0, max - kept.length)) : [];
    setState({
      files: [
        ...kept,
        ...added.map((file) => ({ ...file, state: 'chosen' as const, keys: createIdempotencyKeys() })),
      ],
    });
    const isAdded = new Set(added.map(({ uri }) => uri));
    const dropped = [...replaced, ...picked].filter(({ uri }) => !isAdded.has(uri));
    await deleteTemporaryCacheFiles(dropped.map(({ uri }) => uri));
    return refused;
  }

  const list = {
    store,
    room,
    /**
     * Opens a picker and adds what the user chooses. With `replaces`, it takes the place of the earlier files,
     * unless none of it fits. Resolves to the files that were refused. Resolves to null when there is nothing to
     * tell the user: the list is full or locked, another picker is open, or the form was left. Rejects when the
     * picker fails.
     */
    async choose(
      pick: (room: number) => Promise<PickedFile[]>,
      { replaces = false } = {},
    ): Promise<RefusedFiles | null> {
      const { isChoosing, isLocked } = getState();
      const places = replaces ? max : room();
      if (isChoosing || isLocked || places <= 0) return null;
      setState({ isChoosing: true });
      const isSameAccount = createAccountCheck();
      const adding = pick(places).then((picked) => add(picked, replaces, isSameAccount));
      choice = adding;
      try {
        const refused = await adding;
        return isLeft ? null : refused;
      } catch (error) {
        if (isLeft) return null;
        throw error;
      } finally {
        choice = undefined;
        setState({ isChoosing: false });
      }
    },
    remove(uri: string) {
      if (getState().isLocked) return;
      setState(({ files }) => ({ files: files.filter((file) => file.uri !== uri) }));
      void deleteTemporaryCacheFile(uri);
    },
    /**
     * Locks the list while `work` runs, for a form that sends more than its files. `work` starts once the files that
     * the user has just chosen are in the list. If that fails or takes more than a minute, the user can go on without
     * them. Rejects as cancelled if the user doesn't want to.
     */
    async lockWhile<Done>(work: () => Promise<Done>): Promise<Done> {
      const isSameAccount = createAccountCheck();
      holds += 1;
      setState({ isLocked: true });
      try {
        const loading = Promise.resolve(choice).then(
          () => true,
          () => false,
        );
        const isLoaded = await withTimeout(loading, COPYING_LIMIT_MS, false);
        // After a change of account, the next user would be asked, and the form would go out as theirs.
        const isWanted = isSameAccount() && (isLoaded || (await confirm(GO_ON_WITHOUT)));
        if (!isWanted || !isSameAccount()) throw requestCancelled();
        choice = undefined;
        return await work();
      } finally {
        holds -= 1;
        setState({ isLocked: holds > 0 });
        if (isLeft && holds === 0) await clear();
      }
    },
    /** Sends the files that haven't been sent yet, one after another. Rejects at the first failure. */
    send: (request: (file: ListedFile<Result>) => Promise<Result>) =>
      list.lockWhile(async () => {
        for (const file of getState().files.filter(({ state }) => state !== 'sent')) {
          mark(file.uri, { state: 'sending' });
          try {
            mark(file.uri, { state: 'sent', result: await request(file) });
          } catch (error) {
            mark(file.uri, { state: 'failed' });
            throw error;
          }
        }
      }),
    /**
     * Gives the files to `work`, which then owns their temporary copies. The list only shows how far it has
     * got: files leave it when they are sent, and it is empty afterwards.
     */
    handOver: <Done>(
      work: (
        files: ListedFile<Result>[],
        change: (index: number, part: Partial<ListedFile<Result>>) => void,
      ) => Promise<Done>,
    ) =>
      list.lockWhile(() => {
        const files = [...getState().files];
        function change(index: number, part: Partial<ListedFile<Result>>) {
          const file = files[index];
          if (!file) return;
          files[index] = { ...file, ...part };
          setState({ files: files.filter(({ state }) => state !== 'sent') });
        }
        return work(getState().files, change).finally(() => setState({ files: [] }));
      }),
    clear,
    /** Called when the form opens. */
    open() {
      isLeft = false;
    },
    /** Called when the form closes. Deletes the copies once nothing is being sent any more. */
    close() {
      isLeft = true;
      if (holds === 0) void clear();
    },
  };
  return list;
}

export type PickedFiles<Result = unknown> = ReturnType<typeof createPickedFiles<Result>>;
