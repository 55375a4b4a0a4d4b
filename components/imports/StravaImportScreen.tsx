import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useKeepPageOpen } from '@/components/navigation/useKeepPageOpen';
import { Button } from '@/components/ui/Button';
import { Notice } from '@/components/ui/Notice';
import { Text } from '@/components/ui/Text';
import { askToReplace, createImporter } from '@/lib/imports/importer';
import type { StravaActivity } from '@/lib/imports/strava';
import { useStravaActivities } from '@/lib/imports/useStravaActivities';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { StravaHeader } from './StravaHeader';
import { StravaImportModal } from './StravaImportModal';
import { StravaImportRow } from './StravaImportRow';
import { StravaList } from './StravaList';
import { StravaSwitchCards } from './StravaSwitchCards';

const PAGE_SIZE = 30;

/** Imports activities from Strava one after another. Only links lead here: the journal has a picker of its own. */
export function StravaImportScreen() {
  const [importer] = useState(() => createImporter(1));
  const { states, progress, queue } = useStore(importer.store);
  const { list, items, selected, select, toggle, chosen, refresh } = useStravaActivities(importer, PAGE_SIZE);
  const fresh = items.filter(({ id, alreadyImported }) => !alreadyImported && !states[id]);
  const isImporting = progress !== null;
  useKeepPageOpen(isImporting);

  async function importSelected() {
    await importer.importAll(chosen());
    select([]);
  }

  function importOne(activity: StravaActivity) {
    if (selected.has(activity.id)) toggle(activity.id);
    void importer.importStravaActivity(activity);
  }

  async function replace(activity: StravaActivity) {
    const agrees = await askToReplace();
    // After a double press, the other question may have been answered first.
    const isWaiting = importer.store.getState().states[activity.id] === 'duplicate';
    if (agrees && isWaiting) await importer.importStravaActivity(activity, true);
  }

  return (
    <>
      <StravaHeader
        mark={<Text style={styles.mark}>S</Text>}
        subtitle="Select activities to add to Scarrowden"
        backLabel="Back"
        onBack={() => navigation.back('/mytrails')}
      />
      <StravaList
        list={list}
        shown={items}
        onRefresh={refresh}
        empty="No activities found on Strava"
        row={(activity) => (
          <StravaImportRow
            activity={activity}
            state={states[activity.id]}
            isSelected={selected.has(activity.id)}
            canImport={!isImporting}
            onToggle={() => toggle(activity.id)}
            onImport={() => importOne(activity)}
            onReplace={() => replace(activity)}
          />
        )}
        top={
          <>
            <StravaSwitchCards />
            <Notice
              colour={colours.warning}
              text={[
                'Activities within ',
                <Text key="distance" style={styles.strong}>
                  ~10 km
                </Text>,
                ' of a national park boundary are included. If you live near a park (e.g. Lake District) some activities may appear here even if recorded outside the park.',
              ]}
            />
            <View style={styles.buttons}>
              <Button
                kind="outline"
                size="small"
                label={`Select all new (${fresh.length})`}
                onPress={() => select(fresh.map(({ id }) => id))}
                style={styles.button}
              />
              {(selected.size > 0 || isImporting) && (
                <Button
                  size="small"
                  colour={colours.strava}
                  label={isImporting ? 'Importing…' : `Import ${selected.size} selected`}
                  isBusy={isImporting}
                  onPress={importSelected}
                  style={styles.button}
                />
              )}
            </View>
          </>
        }
      />
      {queue.length > 0 && <StravaImportModal queue={queue} onComplete={importer.clearQueue} />}
    </>
  );
}

const styles = StyleSheet.create({
  mark: { color: colours.white, fontSize: 20, fontWeight: '800' },
  strong: { fontWeight: '700' },
  buttons: { flexDirection: 'row', gap: 10 },
  button: { flex: 1 },
});
