import MapIcon from 'lucide-react-native/icons/map';
import Plus from 'lucide-react-native/icons/plus';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { CountBadge } from '@/components/ui/CountBadge';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { Notice } from '@/components/ui/Notice';
import { PageHeader } from '@/components/ui/PageHeader';
import { SearchField } from '@/components/ui/SearchField';
import { StatTile } from '@/components/ui/StatTile';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { activityAdded, activityEdits, plansMayHaveChanged } from '@/lib/changes/activityEdits';
import type { PlannedRouteLibraryEntry } from '@/lib/routes/libraryRoutes';
import {
  choosePlannedTrails,
  PLANNED_ROUTE_SORT_OPTIONS,
  type PlannedRouteSort,
  type PlannedTrail,
  regionsOf,
  toPlannedTrail,
} from '@/lib/routes/plannedTrails';
import { loadRouteLibrary, readCachedPlannedRouteLibrary, routeLibrary } from '@/lib/routes/routeLibrary';
import { routeSaved } from '@/lib/routes/saveRoute';
import { countWithNoun, formatCount } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useItemsWithEdits, useLoad } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { navigation } from '@/platform/navigation';
import { PlannedRouteCard } from './PlannedRouteCard';
import { SortSheet } from './SortSheet';

const FONT_SCALE_LIMIT = 1.5;

async function loadPlans(signal: AbortSignal): Promise<PlannedRouteLibraryEntry[]> {
  await loadRouteLibrary({ signal });
  return routeLibrary.getState().routes?.plannedRoutes ?? [];
}

async function readCachedPlans(): Promise<PlannedRouteLibraryEntry[] | null> {
  const kept = await readCachedPlannedRouteLibrary();
  return kept?.plannedRoutes.length ? kept.plannedRoutes : null;
}

const planOnMap = () => navigation.push('/(tabs)/map');

/** The list of the user's planned routes. */
export function PlannedTrailsScreen() {
  const load = useLoad('planned', loadPlans, {
    saved: readCachedPlans,
    retries: 'always',
    outdatedBy: [routeSaved, activityAdded, plansMayHaveChanged],
  });
  // After a plan was edited, the shared library has its new line, even if this screen can't load any more.
  const plans = useStore(routeLibrary).routes?.plannedRoutes ?? load.value ?? [];
  const trails = useItemsWithEdits(activityEdits, plans).map(toPlannedTrail);
  return (
    <FontScaleLimit value={FONT_SCALE_LIMIT}>
      <LoadedPage
        load={load}
        failure="Your planned trails could not be loaded."
        header={
          <PageHeader
            icon={<MapIcon size={20} color={colours.leaf} />}
            title="Planned Trails"
            badge={trails.length > 0 && <CountBadge count={trails.length} />}
            backLabel="Back"
            onBack={() => navigation.back('/(tabs)/mytrails')}
          />
        }
      >
        {() =>
          trails.length > 0 ? (
            <Trails trails={trails} isOffline={load.isSaved && load.error !== undefined} />
          ) : (
            <EmptyState
              Icon={MapIcon}
              title="No planned trails yet"
              text="Plan a route on the map or upload a GPX file to build your wishlist."
              button={<Button Icon={Plus} label="Plan on Map" onPress={planOnMap} />}
            />
          )
        }
      </LoadedPage>
    </FontScaleLimit>
  );
}

function Trails({ trails, isOffline }: { trails: PlannedTrail[]; isOffline: boolean }) {
  const [search, setSearch] = useState('');
  const [region, setRegion] = useState<string | null>(null);
  const [sort, setSort] = useState<PlannedRouteSort>('added');
  const [isSorting, setSorting] = useState(false);
  const regions = regionsOf(trails);
  const shown = choosePlannedTrails(trails, { search, region, sort });
  const chosen = regions.find(({ slug }) => slug === region);
  const order = PLANNED_ROUTE_SORT_OPTIONS.find(({ key }) => key === sort);

  const top = (
    <View style={styles.top}>
      {isOffline && (
        <Notice
          Icon={WifiOff}
          title="Available offline"
          text="Showing the routes already saved on this device."
        />
      )}
      <View style={styles.tiles}>
        <StatTile label="Planned" value={formatCount(trails.length)} color={colours.leaf} />
        {chosen && (
          <StatTile label={countWithNoun(shown.length, 'route')} value={chosen.name} color={colours.leaf} />
        )}
      </View>
      <View style={styles.row}>
        <View style={styles.search}>
          <SearchField
            label="Search planned routes"
            placeholder="Search routes…"
            text={search}
            onChangeText={setSearch}
          />
        </View>
        <Button
          kind="outline"
          size="small"
          Icon={SlidersHorizontal}
          label={order?.label ?? ''}
          spoken={`Sorted by ${order?.label}. Change the order`}
          onPress={() => setSorting(true)}
        />
      </View>
      {regions.length >= 2 && (
        <ChipRow label="Region">
          <Chip Icon={MapIcon} label="All" isOn={region === null} onPress={() => setRegion(null)} />
          {regions.map(({ slug, name }) => (
            <Chip
              key={slug}
              label={name}
              isOn={region === slug}
              onPress={() => setRegion(region === slug ? null : slug)}
            />
          ))}
        </ChipRow>
      )}
      <Button
        kind="outline"
        colour={colours.leaf}
        size="small"
        Icon={Plus}
        label="Plan a New Route"
        onPress={planOnMap}
      />
    </View>
  );

  return (
    <>
      <FlatList
        data={shown}
        keyExtractor={({ id }) => String(id)}
        initialNumToRender={3}
        maxToRenderPerBatch={3}
        windowSize={5}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.list}
        ListHeaderComponent={top}
        renderItem={({ item }) => <PlannedRouteCard route={item} />}
        ListEmptyComponent={
          <View style={styles.none}>
            <Text style={styles.noneText}>No routes match your {search.trim() ? 'search' : 'filter'}.</Text>
            <Button
              kind="quiet"
              colour={colours.leaf}
              label="Clear filters"
              onPress={() => {
                setSearch('');
                setRegion(null);
              }}
            />
          </View>
        }
      />
      <SortSheet visible={isSorting} sort={sort} onChange={setSort} onClose={() => setSorting(false)} />
    </>
  );
}

const styles = StyleSheet.create({
  list: { gap: 16, padding: 16, paddingBottom: 32 },
  top: { gap: 12 },
  tiles: { flexDirection: 'row', gap: 10 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  // With a large font, the sort button wraps to the next line.
  search: { flexGrow: 1, flexBasis: 170 },
  none: { alignItems: 'center', gap: 6, paddingVertical: 40 },
  noneText: { color: colours.muted, fontSize: 16 },
});
