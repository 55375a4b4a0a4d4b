import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { StravaMark } from '@/components/activities/StravaMark';
import { useKeepPageOpen } from '@/components/navigation/useKeepPageOpen';
import { useRunWhenFocused } from '@/components/navigation/useRunWhenFocused';
import { Button } from '@/components/ui/Button';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { createImportRun } from '@/lib/imports/importRun';
import { loadAllPages } from '@/lib/imports/loadAllPages';
import { createStravaList, filterStravaActivities, type StravaFilter } from '@/lib/imports/strava';
import { CHARCOAL, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { usePages } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { Modal } from '@/platform/modal';
import { RefreshControl } from '@/platform/refreshControl';
import { useFocusEffect } from '@/platform/screenFocus';
import { StravaControls } from './StravaControls';
import { StravaHeader } from './StravaHeader';
import { StravaImportModal } from './StravaImportModal';
import { StravaRow } from './StravaRow';

const AT_FIRST: StravaFilter = { sport: '', period: '90d', hidesImported: true };

interface Props {
  visible: boolean;
  onClose: () => void;
}

/** Lets the user pick activities on Strava, and imports them. Opens with an empty selection each time. */
export function StravaPickerModal({ visible, onClose }: Props) {
  if (!visible) return null;
  return (
    <Modal
      aria-label="Import from Strava"
      visible
      statusBarTranslucent
      animationType="slide"
      onRequestClose={onClose}
    >
      <View style={styles.screen}>
        <StravaPicker onClose={onClose} />
      </View>
    </Modal>
  );
}

export function StravaPicker({ onClose }: Pick<Props, 'onClose'>) {
  const [list] = useState(createStravaList);
  const [run] = useState(createImportRun);
  const { items = [], nextPage, running, failed } = usePages(list);
  const { states, progress, queue } = useStore(run.store);
  const [filter, setFilter] = useState(AT_FIRST);
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set());
  const [openRow, setOpenRow] = useState('');
  const leave = useRunWhenFocused();
  const shown = filterStravaActivities(items, filter);

  useEffect(() => {
    run.open();
    return run.stop;
  }, [run]);
  useFocusEffect(run.markOnScreen);

  const selecting = useAction(
    async () => {
      if (!(await loadAllPages(list))) return;
      const { value } = list.store.getState();
      const all = list.edits.apply(value?.items ?? [], list.edits.store.getState());
      setSelected(new Set(all.filter((each) => !each.alreadyImported).map(({ id }) => id)));
      const { failed } = list.store.getState();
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
      const byId = new Map(items.map((item) => [item.id, item]));
      // Keep the order of selection, because the review follows it.
      const result = await run.runBulkImport([...selected].flatMap((id) => byId.get(id) ?? []));
      if (result === 'cancelled') return;
      setSelected(new Set());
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

  function toggle(id: string) {
    const next = new Set(selected);
    if (!next.delete(id)) next.add(id);
    setSelected(next);
  }

  function refresh() {
    run.forgetStates();
    setSelected(new Set());
    void list.run('pull');
  }

  const isLoading = running !== null && items.length === 0;
  const isAtEnd = failed?.kind === 'more' && items.length > 0;
  const failure = failed && (
    <LoadFailureState
      compact={items.length > 0}
      title="Could not load Strava activities"
      message={apiErrorMessage(failed.error, 'Please try again.')}
      onRetry={() => list.run(isAtEnd ? 'more' : 'pull')}
    />
  );
  return (
    <>
      <StravaHeader
        mark={<StravaMark size={20} colour={colours.white} />}
        subtitle="Select activities to import"
        backLabel="Close Strava import"
        onBack={onClose}
      />
      <FlatList
        data={shown}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.list}
        refreshControl={
          <RefreshControl refreshing={running === 'pull'} onRefresh={refresh} tintColor={colours.strava} />
        }
        renderItem={({ item }) => (
          <StravaRow
            activity={item}
            state={states[item.id]}
            isSelected={selected.has(item.id)}
            isOpen={openRow === item.id}
            onToggle={() => toggle(item.id)}
            onOpen={() => setOpenRow(openRow === item.id ? '' : item.id)}
          />
        )}
        ListHeaderComponent={
          <View style={styles.top}>
            <StravaControls
              items={items}
              shown={shown}
              filter={filter}
              onFilter={setFilter}
              selected={selected}
              onSelect={(ids) => setSelected(new Set(ids))}
              onSelectAll={selecting.run}
              isSelectingAll={selecting.isBusy}
              progress={progress}
              isImporting={importing.isBusy}
              onImport={importing.run}
            />
            {!isAtEnd && failure}
          </View>
        }
        ListEmptyComponent={
          isLoading ? (
            <Spinner showsLabel label="Loading your Strava activities…" />
          ) : failed && items.length === 0 ? null : (
            <Text style={styles.quiet}>
              {items.length > 0 ? 'No activities match your filters' : 'No activities found'}
            </Text>
          )
        }
        ListFooterComponent={
          running === 'more' ? (
            <Spinner />
          ) : isAtEnd ? (
            failure
          ) : nextPage && items.length > 0 ? (
            <Button kind="outline" label="Load more activities" onPress={() => list.run('more')} />
          ) : null
        }
      />
      {queue.length > 0 && <StravaImportModal queue={queue} onComplete={run.clearQueue} />}
    </>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: CHARCOAL },
  top: { gap: 10 },
  // Leaves room for the error message that replaces the last button when loading more fails.
  list: { gap: 10, padding: 16, paddingBottom: 100 },
  quiet: { padding: 24, color: colours.muted, fontSize: 15, textAlign: 'center' },
});
