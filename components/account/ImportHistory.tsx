import Download from 'lucide-react-native/icons/download';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { MenuRow } from '@/components/ui/MenuRow';
import { PageHeader } from '@/components/ui/PageHeader';
import type { ImportBatch } from '@/lib/imports/importBatches';
import { loadLatestImports, loadOlderImports } from '@/lib/imports/importResults';
import { countWithNoun, formatDate } from '@/lib/ui/format';
import { CHARCOAL_CARD } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';

/** All finished imports, the newest first. */
export function ImportHistory({ onBack }: { onBack: () => void }) {
  const load = useLoad('imports', loadLatestImports);
  const { value, change } = load;
  const older = useAction(
    async () => {
      if (!value) return;
      const longer = await loadOlderImports(value);
      change(() => longer);
    },
    {
      failure: {
        title: 'Import history',
        message: 'More import results could not be loaded. Please try again.',
      },
    },
  );
  return (
    <LoadedPage
      load={load}
      loading="Loading import results"
      failure="Your import results could not be loaded. Check your connection and try again."
      header={
        <PageHeader
          title="Import history"
          subtitle="Find the activities from each import"
          onBack={onBack}
          backLabel="Back"
        />
      }
    >
      {({ items, nextPage }) => (
        <ScrollView contentContainerStyle={styles.content}>
          {items.map((batch) => (
            <ImportRow key={batch.id} batch={batch} />
          ))}
          {items.length === 0 && (
            <EmptyState
              Icon={Download}
              title={nextPage === null ? 'No imports here yet' : 'No recent imports'}
              text="Completed batch imports will appear here."
            />
          )}
          {nextPage !== null && (
            <Button kind="outline" label="Load older imports" isBusy={older.isBusy} onPress={older.run} />
          )}
        </ScrollView>
      )}
    </LoadedPage>
  );
}

function ImportRow({ batch: { id, routeIds, source, createdAt } }: { batch: ImportBatch }) {
  const activities = countWithNoun(routeIds.length, 'activity', 'activities');
  const date = formatDate(createdAt) ?? 'Date unavailable';
  return (
    <View style={styles.row}>
      <MenuRow
        Icon={Download}
        label={`${activities} from ${source}`}
        text={date}
        spoken={`Open ${activities} imported from ${source} on ${date}`}
        onPress={() => navigation.push(`/account/imports?notificationId=${id}&from=imports`)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, gap: 10, padding: 16, paddingBottom: 32 },
  row: { paddingHorizontal: 12, borderRadius: 16, backgroundColor: CHARCOAL_CARD },
});
