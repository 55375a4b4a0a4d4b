import { useState } from 'react';
import { useStore } from 'zustand';
import { StravaMark } from '@/components/activities/StravaMark';
import { useKeepPageOpen } from '@/components/navigation/useKeepPageOpen';
import { useRunWhenFocused } from '@/components/navigation/useRunWhenFocused';
import { FullScreenModal } from '@/components/ui/FullScreenModal';
import { createImportRun } from '@/lib/imports/importRun';
import { loadAllPages } from '@/lib/imports/loadAllPages';
import { filterStravaActivities, type StravaFilter } from '@/lib/imports/strava';
import { useStravaActivities } from '@/lib/imports/useStravaActivities';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { StravaControls } from './StravaControls';
import { StravaHeader } from './StravaHeader';
import { StravaImportModal } from './StravaImportModal';
import { StravaList } from './StravaList';
import { StravaPickerRow } from './StravaPickerRow';

const PAGE_SIZE = 25;
const AT_FIRST: StravaFilter = { sport: '', period: '90d', hidesImported: true };

interface Props {
  visible: boolean;
  onClose: () => void;
}

/** Lets the user pick activities on Strava, and imports them. Opens with an empty selection each time. */
export function StravaPickerModal({ visible, onClose }: Props) {
  if (!visible) return null;
  return (
    <FullScreenModal label="Import from Strava" onClose={onClose}>
      <StravaPicker onClose={onClose} />
    </FullScreenModal>
  );
}

function StravaPicker({ onClose }: Pick<Props, 'onClose'>) {
  const [run] = useState(createImportRun);
  const { states, progress, queue } = useStore(run.store);
  const { list, items, selected, select, toggle, chosen, refresh } = useStravaActivities(run, PAGE_SIZE);
  const [filter, setFilter] = useState(AT_FIRST);
  const [openRow, setOpenRow] = useState('');
  const leave = useRunWhenFocused();
  const shown = filterStravaActivities(items, filter);

  const selecting = useAction(
    async () => {
      if (!(await loadAllPages(list))) return;
      const { value, failed } = list.store.getState();
      const all = list.edits.apply(value?.items ?? [], list.edits.store.getState());
      select(all.filter((each) => !run.isKnown(each)).map(({ id }) => id));
      if (failed) throw failed.error;
    },
    {
      failure: {
        title: 'Could not load all activities',
        message: 'The activities loaded so far are still available.',
      },
    },
  );

  const importing = useAction(
    async () => {
      const result = await run.runBulkImport(chosen());
      if (result === 'cancelled') return;
      select([]);
      if (result === 'in background') leave(onClose);
    },
    {
      failure: {
        title: 'Import could not start',
        message: 'Your selections have been kept. Please try again.',
      },
    },
  );

  useKeepPageOpen(importing.isBusy);

  return (
    <>
      <StravaHeader
        mark={<StravaMark size={20} colour={colours.white} />}
        subtitle="Select activities to import"
        backLabel="Close Strava import"
        onBack={onClose}
      />
      <StravaList
        list={list}
        shown={shown}
        onRefresh={refresh}
        empty="No activities found"
        row={(activity) => (
          <StravaPickerRow
            activity={activity}
            state={states[activity.id]}
            isSelected={selected.has(activity.id)}
            isOpen={openRow === activity.id}
            onToggle={() => toggle(activity.id)}
            onOpen={() => setOpenRow(openRow === activity.id ? '' : activity.id)}
          />
        )}
        top={
          <StravaControls
            items={items}
            shown={shown}
            filter={filter}
            onFilter={setFilter}
            selected={selected}
            onSelect={select}
            onSelectAll={selecting.run}
            isSelectingAll={selecting.isBusy}
            progress={progress}
            isImporting={importing.isBusy}
            onImport={importing.run}
          />
        }
      />
      {queue.length > 0 && <StravaImportModal queue={queue} onComplete={run.clearQueue} />}
    </>
  );
}
