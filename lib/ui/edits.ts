import { createStore } from 'zustand/vanilla';
import { whenAccountChanges } from '@/lib/session/accountForgotten';

/** A record that lists show. */
export interface Listed {
  id: string;
  /** The user has deleted it. */
  isGone?: boolean;
}

interface Edit {
  value: unknown;
  /** The moment at which the service had confirmed it. */
  settledAt: number;
}

/** By field. */
type Edited = { [field: string]: Edit | undefined };

/**
 * What the user has just changed in one kind of record, laid over it in every list: at once, and until an answer
 * comes that was asked for after the service had confirmed the change.
 */
export function createEdits<Item extends Listed>() {
  const store = createStore<{ [id: string]: Edited }>(() => ({}));
  const askedAt = new WeakMap<Item, number>();
  // Counts what happens. A phone's clock may be set back.
  let moment = 0;
  whenAccountChanges(() => store.setState({}, true));

  function lay(edited: Edited = {}, item: Item): Item {
    const asked = askedAt.get(item) ?? 0;
    const newer = Object.entries(edited).filter(([, edit]) => edit && edit.settledAt > asked);
    return newer.length
      ? { ...item, ...Object.fromEntries(newer.map(([field, edit]) => [field, edit?.value])) }
      : item;
  }

  return {
    store,
    /** To be called before records are asked for. What it returns takes them when they have come. */
    expect() {
      const asked = ++moment;
      return (items: Item[]) => {
        for (const item of items) askedAt.set(item, asked);
      };
    },
    /** The records as they are to be shown. The store's state comes from outside, so that a screen is drawn anew. */
    apply: (items: Item[], edits: { [id: string]: Edited }) =>
      items.map((item) => lay(edits[item.id], item)).filter(({ isGone }) => !isGone),
    /** Shows the change while the request runs, and takes it back when that fails. */
    async make({ id }: Listed, part: Partial<Item>, request: () => Promise<unknown>) {
      const before = store.getState()[id];
      const fields = Object.keys(part) as (keyof Item & string)[];
      const put = (edit: (field: keyof Item & string) => Edit | undefined) => {
        const edited = Object.fromEntries(fields.map((field) => [field, edit(field)]));
        store.setState((all) => ({ [id]: { ...all[id], ...edited } }));
      };
      // After a change of account there is nothing left to settle.
      const isOurs = () => store.getState()[id] !== undefined;

      put((field) => ({ value: part[field], settledAt: Number.POSITIVE_INFINITY }));
      try {
        await request();
        const settledAt = ++moment;
        if (isOurs()) put((field) => ({ value: part[field], settledAt }));
      } catch (error) {
        if (isOurs()) put((field) => before?.[field]);
        throw error;
      }
    },
  };
}

export type Edits<Item extends Listed> = ReturnType<typeof createEdits<Item>>;
