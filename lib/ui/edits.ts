import { createStore } from 'zustand/vanilla';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { createSignal } from '@/lib/signal';

/** A record that can be shown in a list. */
export interface ListItem {
  id: string | number;
}

interface Edit {
  value: unknown;
  /** When the service confirmed the value, as a count of `moment`. Infinity while a request is running. */
  settledAt: number;
  /** The running request that will confirm the value. */
  request?: number;
  /** The last confirmed value, which comes back if that request fails. */
  before?: Edit;
}

/** The edits of one record, by field. A removed record has the field "isGone". */
type Edited = { [field: string]: Edit | undefined };
type AllEdited = { [id: string]: Edited | undefined };

/**
 * Shows the user's own changes to one kind of record, such as activities, at once in every list and on every
 * page. A change covers the loaded value until newer data arrives: data that was requested after the service
 * had confirmed the change. `Fields` are the fields that can change. All lists and pages must use the same
 * names for them.
 */
export function createEdits<Fields extends object>() {
  const store = createStore<AllEdited>(() => ({}));
  const askedAt = new WeakMap<object, number>();
  /** A cache, so that a record without new edits stays the same object and isn't rendered again. */
  const appliedEdits = new WeakMap<object, { edited: Edited; result: object | null }>();
  // A counter instead of the time, because the phone's clock can be set back.
  let moment = 0;
  const removed = createSignal();
  onAccountChange(() => store.setState({}, true));

  function applyEdits<Item extends ListItem>(edited: Edited, item: Item): Item | null {
    const known = appliedEdits.get(item);
    if (known?.edited === edited) return known.result as Item | null;
    const asked = askedAt.get(item) ?? 0;
    const { isGone, ...newer } = Object.fromEntries(
      Object.entries(edited).flatMap(([field, edit]) =>
        edit && edit.settledAt > asked ? [[field, edit.value]] : [],
      ),
    );
    const result = isGone ? null : { ...item, ...newer };
    appliedEdits.set(item, { edited, result });
    return result;
  }

  function setConfirmed(id: ListItem['id'], values: object, settledAt: number) {
    const known = store.getState()[id];
    const edited = Object.entries(values).map(([field, value]): [string, Edit] => {
      const [shown, confirmed] = [known?.[field], { value, settledAt }];
      // While the user's own newer change is being sent, that one stays visible.
      return [field, shown?.request ? { ...shown, before: confirmed } : confirmed];
    });
    store.setState({ [id]: { ...known, ...Object.fromEntries(edited) } });
  }

  return {
    store,
    /** Call this before requesting records. Then pass the records that arrive to the returned function. */
    startLoad() {
      const asked = ++moment;
      return (items: readonly object[]) => {
        for (const item of items) askedAt.set(item, asked);
      };
    },
    /**
     * Returns the records with the edits applied, and without the removed ones. Components must pass in the
     * store's state from `useStore`, so that they render again after an edit.
     */
    apply: <Item extends ListItem>(items: readonly Item[], edits: AllEdited): Item[] =>
      items.flatMap((item) => {
        const edited = edits[item.id];
        return (edited ? applyEdits(edited, item) : item) ?? [];
      }),
    /** Shows the change while the request runs, and undoes it if the request fails. */
    async updateOptimistically<Answer>(
      id: ListItem['id'],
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
      /** Ends the request; null means that it failed. A newer change of the same field stays visible. */
      function conclude(settledAt: number | null) {
        const now = store.getState()[id];
        // After a change of account, there is nothing left to update.
        if (!now) return;
        const concluded = wished.map(([field, { value }]) => {
          const shown = now[field];
          const confirmed = settledAt === null ? shown?.before : { value, settledAt };
          // A newer change has ended first. If it failed, this one counts.
          if (!shown?.request) {
            return [field, confirmed && (shown?.settledAt ?? 0) < mine ? confirmed : shown];
          }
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
    /** For a change that wasn't shown early, once the service has confirmed it. */
    update: (id: ListItem['id'], part: Partial<Fields>) => setConfirmed(id, part, ++moment),
    /** Hides records that the service has deleted. */
    remove(...ids: ListItem['id'][]) {
      for (const id of ids) setConfirmed(id, { isGone: true }, ++moment);
      removed.emit();
    },
    /** Whether a record hasn't been removed, according to the store's current or the given state. */
    exists: (id: ListItem['id'], edits = store.getState()) => edits[id]?.isGone?.value !== true,
    /** Emits after a removal, so that totals can be loaded again: edits only change single records. */
    removed,
    /** Shows a removed record again. */
    restore: (id: ListItem['id']) => setConfirmed(id, { isGone: false }, ++moment),
  };
}

export type Edits<Fields extends object> = ReturnType<typeof createEdits<Fields>>;

/** For lists whose records can't be changed anywhere else in the app. */
export const NO_EDITS: Edits<object> = createEdits();
