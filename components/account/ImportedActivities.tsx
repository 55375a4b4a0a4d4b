import Download from 'lucide-react-native/icons/download';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { Text } from '@/components/ui/Text';
import { activityEdits } from '@/lib/changes/activityEdits';
import { removedRow } from '@/lib/imports/importBatches';
import {
  hasMoreRows,
  loadImport,
  loadMoreRows,
  type OneImport,
  retryFailedRows,
} from '@/lib/imports/importResults';
import { countWithNoun, formatDate } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useItemsWithEdits, useLoad } from '@/lib/ui/useLoad';
import { ImportedRow } from './ImportedRow';

interface Props {
  link: { kind: 'notification' | 'job'; id: string };
  onBack: () => void;
  onHistory: () => void;
}

/** The activities of one import, a dozen at a time. */
export function ImportedActivities({ link, onBack, onHistory }: Props) {
  const load = useLoad(`${link.kind} ${link.id}`, (signal) => loadImport(link, signal));
  const { value, change } = load;
  // Includes changes that the user has made since, such as a new name or a removal.
  const edited = new Map(useItemsWithEdits(activityEdits, value?.rows ?? []).map((row) => [row.id, row]));
  const goOn = useAction(
    async (step: (from: OneImport) => Promise<OneImport>) => {
      if (!value) return;
      const next = await step(value);
      change(() => next);
    },
    {
      failure: {
        title: 'Import results',
        message: 'More import results could not be loaded. Please try again.',
      },
    },
  );
  const history = <Button kind="outline" label="Import history" onPress={onHistory} />;
  return (
    <LoadedPage
      load={load}
      failure="Your import results could not be loaded. Check your connection and try again."
      loading="Loading import results"
      afterFailure={history}
      header={
        <PageHeader
          title="Imported activities"
          subtitle={value && `${value.source} · ${formatDate(value.createdAt) ?? 'Date unavailable'}`}
          onBack={onBack}
          backLabel="Back"
        />
      }
    >
      {(found) => (
        <ScrollView contentContainerStyle={styles.content}>
          <View style={styles.summary}>
            <Download size={22} color={colours.leaf} />
            <View style={styles.texts}>
              <Text style={styles.title}>
                {countWithNoun(found.routeIds.length, 'activity', 'activities')} imported
              </Text>
              <Text look="note">Open any activity to view its route, photos and details.</Text>
            </View>
          </View>
          {found.rows.map((row) => (
            <ImportedRow key={row.id} row={edited.get(row.id) ?? removedRow(row.id)} />
          ))}
          {found.rows.some(({ status }) => status === 'failed') && (
            <Button
              kind="outline"
              label="Retry activities"
              isBusy={goOn.isBusy}
              onPress={() => goOn.run(retryFailedRows)}
            />
          )}
          {hasMoreRows(found) && (
            <Button
              label="Show more activities"
              isBusy={goOn.isBusy}
              onPress={() => goOn.run(loadMoreRows)}
            />
          )}
          {history}
        </ScrollView>
      )}
    </LoadedPage>
  );
}

const styles = StyleSheet.create({
  content: { gap: 10, padding: 16, paddingBottom: 32 },
  summary: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 16,
    borderRadius: 18,
    backgroundColor: CHARCOAL_CARD,
  },
  texts: { flex: 1, gap: 2 },
  title: { color: colours.text, fontSize: 17, fontWeight: '800' },
});
