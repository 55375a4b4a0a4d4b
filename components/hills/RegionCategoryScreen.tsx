import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { Text } from '@/components/ui/Text';
import { summitLogged, walkChanges } from '@/lib/changes/summitLogged';
import { CLASSIFICATION_COLOURS, normalizeIconKey } from '@/lib/hills/classificationColours';
import { hillSlug } from '@/lib/hills/hillRow';
import {
  ALL_AREAS,
  filterHills,
  loadRegionHills,
  type RegionHills,
  regionHillsAccent,
  sortHills,
} from '@/lib/hills/regionHills';
import { summitEdits } from '@/lib/hills/summits';
import { useSummitToggle } from '@/lib/hills/useSummitToggle';
import { firstParam } from '@/lib/navigation/params';
import { colours } from '@/lib/ui/theme';
import { useItemsWithEdits, useLoad } from '@/lib/ui/useLoad';
import { useShowMore } from '@/lib/ui/useShowMore';
import { FlatList } from '@/platform/flatList';
import { navigation } from '@/platform/navigation';
import { FellRow } from './FellRow';
import { type HillChoice, RegionHillControls } from './RegionHillControls';
import { RegionHillsHeader } from './RegionHillsHeader';

const ROWS_AT_ONCE = 50;
const MAX_LENGTH = 200;

/** The hills of a region: all of them, or those of one hill list or area. */
export function RegionCategoryScreen() {
  const params = useLocalSearchParams();
  const [slug, category] = [params.slug, params.category].map((param) =>
    firstParam(param).trim().slice(0, MAX_LENGTH),
  ) as [string, string];
  const load = useLoad(
    `${slug}/${category}`,
    async (signal) => {
      const receive = summitEdits.startLoad();
      const list = await loadRegionHills(slug, category, signal);
      receive(list.hills);
      return list;
    },
    { outdatedBy: walkChanges, outdatedElsewhereBy: [summitLogged] },
  );
  const goBack = () => navigation.back(`/region/${encodeURIComponent(slug)}`);
  return (
    <LoadedPage
      header={!load.value && <PageHeader title="" onBack={goBack} />}
      load={load}
      failure="These hills could not be loaded."
    >
      {(list) => <Hills key={`${slug}/${category}`} {...{ slug, category, goBack, list }} />}
    </LoadedPage>
  );
}

interface Props {
  slug: string;
  category: string;
  list: RegionHills;
  goBack: () => void;
}

const ALL_BY_HEIGHT: HillChoice = {
  sort: 'height',
  isDescending: true,
  search: '',
  area: ALL_AREAS,
  status: 'all',
};

function Hills({ slug, category, list, goBack }: Props) {
  const [choice, setChoice] = useState(ALL_BY_HEIGHT);
  const { count, more } = useShowMore(ROWS_AT_ONCE, choice);
  const summits = useSummitToggle();
  const hills = useItemsWithEdits(summitEdits, list.hills);
  const { sort, isDescending } = choice;
  const sorted = sortHills(hills, sort, isDescending);
  const found = filterHills(sorted, choice);
  const noun = slug === 'lake-district' ? 'fell' : 'hill';
  const accent = regionHillsAccent(slug);
  const colour = CLASSIFICATION_COLOURS.get(normalizeIconKey(category)) ?? accent;
  return (
    <FlatList
      data={found.slice(0, count)}
      keyExtractor={({ id }) => id}
      keyboardShouldPersistTaps="handled"
      // Small batches, so that the screen keeps responding to touch while rows render.
      maxToRenderPerBatch={4}
      contentContainerStyle={styles.list}
      renderItem={({ item }) => (
        <View style={styles.row}>
          <FellRow
            fell={item}
            classificationSlug={category}
            accentColor={colour}
            onPress={() => navigation.push(`/fell/${encodeURIComponent(hillSlug(item))}`)}
            onToggleManualSummit={() => void summits.toggle(item)}
            toggleBusy={summits.isBusy(item)}
          />
        </View>
      )}
      ListHeaderComponent={
        <View style={styles.top}>
          <RegionHillsHeader list={list} hills={hills} colour={accent} onBack={goBack} />
          <RegionHillControls
            hills={hills}
            found={found.length}
            noun={noun}
            colour={accent}
            choice={choice}
            onChange={setChoice}
          />
        </View>
      }
      ListEmptyComponent={<Text style={styles.quiet}>No {noun}s match your filters</Text>}
      ListFooterComponent={
        found.length > count ? (
          <View style={styles.row}>
            <Button kind="outline" label={`Load more (${found.length - count} remaining)`} onPress={more} />
          </View>
        ) : null
      }
    />
  );
}

const styles = StyleSheet.create({
  list: { gap: 10, paddingBottom: 40 },
  top: { gap: 14, paddingBottom: 4 },
  row: { paddingHorizontal: 16 },
  quiet: { padding: 24, color: colours.muted, fontSize: 15, textAlign: 'center' },
});
