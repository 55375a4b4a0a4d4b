import { useEffect, useState } from 'react';
import { usePagesState } from '@/lib/ui/useLoad';
import type { Importer } from './importer';
import { createStravaList } from './strava';

/** The user's activities on Strava, and those selected for the importer. */
export function useStravaActivities(importer: Importer, pageSize: number) {
  const [list] = useState(() => createStravaList(pageSize));
  const { items = [] } = usePagesState(list);
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set());

  useEffect(() => {
    importer.open();
    return importer.stop;
  }, [importer]);

  return {
    list,
    items,
    selected,
    select: (ids: readonly string[]) => setSelected(new Set(ids)),
    toggle(id: string) {
      const next = new Set(selected);
      if (!next.delete(id)) next.add(id);
      setSelected(next);
    },
    /** The selected activities in the order of selection, because the review follows it. */
    chosen() {
      const byId = new Map(items.map((item) => [item.id, item]));
      return [...selected].flatMap((id) => byId.get(id) ?? []);
    },
    refresh() {
      importer.forgetStates();
      setSelected(new Set());
      void list.run('pull');
    },
  };
}
