import { createStore } from 'zustand/vanilla';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { createSignal } from '@/lib/signal';

/** A record that lists show. */
export interface Listed {
  id: string | number;
}

interface Edit {
  value: unknown;
  /** The moment at which the service had confirmed it. */
  settledAt: number;
  /** Until then: the request that is to confirm it, and what the service had confirmed before. */
  request?: number;
  before?: Edit;
}

/** By field; "isGone" for a record that was removed. */
type Edited = { [field: string]: Edit | undefined };
type AllEdited = { [id: string]: Edited | undefined };

/**
 * What the user has just changed in one kind of thing, laid over it wherever it shows, out of sight too: until an
 * answer comes that was asked for after the service had confirmed the change. `Fields` names what can change; the
 * records of different lists and pages need only call these fields alike.
 */
export function createEdits<Fields extends object>() {
  const store = createStore<AllEdited>(() => ({}));
  const askedAt = new WeakMap<object, number>();
  /** A record that hasn't changed since is the same object at the next redraw. */
  const laid = new WeakMap<object, { edited: Edited; result: object | null }>();
  // Counts what happens. A phone's clock may be set back.
  let moment = 0;
  const removed = createSignal();
  whenAccountChanges(() => store.setState({}, true));

  function lay<Item extends Listed>(edited: Edited, item: Item): Item | null {
    const known = laid.get(item);
    if (known?.edited === edited) return known.result as Item | null;
    const asked = askedAt.get(item) ?? 0;
    const { isGone, ...newer } = Object.fromEntries(
      Object.entries(edited).flatMap(([field, edit]) =>
        edit && edit.settledAt > asked ? [[field, edit.value]] : [],
      ),
    );
    const result = isGone ? null : { ...item, ...newer };
    laid.set(item, { edited, result });
    return result;
  }

  function put(id: Listed['id'], values: object, settledAt: number) {
    const known = store.getState()[id];
    const edited = Object.entries(values).map(([field, value]): [string, Edit] => {
      const [shown, confirmed] = [known?.[field], { value, settledAt }];
      // What the user has wished since stays on show, until its own answer comes.
      return [field, shown?.request ? { ...shown, before: confirmed } : confirmed];
    });
    store.setState({ [id]: { ...known, ...Object.fromEntries(edited) } });
  }

  return {
    store,
    /** To be called before records are asked for. What it returns takes them when they have come. */
    expect() {
      const asked = ++moment;
      return (items: readonly object[]) => {
        for (const item of items) askedAt.set(item, asked);
      };
    },
    /** The records as they are to be shown. The store's state comes from outside, so that a screen is drawn anew. */
    apply: <Item extends Listed>(items: readonly Item[], edits: AllEdited): Item[] =>
      items.flatMap((item) => {
        const edited = edits[item.id];
        return (edited ? lay(edited, item) : item) ?? [];
      }),
    /** Shows the change while the request runs, and takes it back when that fails. */
    async make<Answer>(
      id: Listed['id'],
      part: Partial<Fields>,
      request: () => Promise<Answer>,
    ): Promise<Answer> {
      const before = store.getState()[id];
      const mine = ++moment;
      const wished = Object.entries(part).map(([field, value]): [string, Edit] => {
        const known = before?.[field];
        const confirmed = known?.request ? known.before : known;
        return [field, { value, settledAt: Number.POSITIVE_INFINITY, request: mine, before: confirmed }];
      });
      store.setState((all) => ({ [id]: { ...all[id], ...Object.fromEntries(wished) } }));
      /** The user may have changed a field again meanwhile: that stays on show, until its own answer comes. */
      function conclude(settledAt: number | null) {
        const now = store.getState()[id];
        // After a change of account there is nothing left to settle.
        if (!now) return;
        const concluded = wished.map(([field, { value }]) => {
          const shown = now[field];
          const confirmed = settledAt === null ? shown?.before : { value, settledAt };
          if (!shown?.request) return [field, shown];
          return [field, shown.request === mine ? confirmed : { ...shown, before: confirmed }];
        });
        store.setState({ [id]: { ...now, ...Object.fromEntries(concluded) } });
      }
      try {
        const answer = await request();
        conclude(++moment);
        return answer;
      } catch (error) {
        conclude(null);
        throw error;
      }
    },
    /** The service has agreed to a change that wasn't shown before. */
    settle: (id: Listed['id'], part: Partial<Fields>) => put(id, part, ++moment),
    /** The service has removed them. */
    remove(...ids: Listed['id'][]) {
      for (const id of ids) put(id, { isGone: true }, ++moment);
      removed.emit();
    },
    /** Whether a record hasn't been removed, now or when the store was in the given state. */
    stays: (id: Listed['id'], edits = store.getState()) => edits[id]?.isGone?.value !== true,
    /** For what counts such records: a sum doesn't follow by itself. */
    removed,
    /** It is back. */
    restore: (id: Listed['id']) => put(id, { isGone: false }, ++moment),
  };
}

export type Edits<Fields extends object> = ReturnType<typeof createEdits<Fields>>;

/** For lists of which nothing else in the app knows. */
export const NO_EDITS: Edits<object> = createEdits();
