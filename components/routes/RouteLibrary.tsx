import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { loadRouteDialog } from '@/lib/routes/loadRouteDialog';
import type { HillFeatures } from '@/lib/routes/routeHills';
import { colours } from '@/lib/ui/theme';
import { FlatList } from '@/platform/flatList';
import { LibraryRouteCard } from './LibraryRouteCard';

const TABS = [
  { key: 'plannedRoutes', label: 'Planned', empty: 'You have no planned routes yet.' },
  { key: 'completedRoutes', label: 'Completed', empty: 'You have no completed routes yet.' },
] as const;

interface Props {
  fells: HillFeatures | null;
}

/** The user's planned and walked routes, to be loaded onto the map. */
export function RouteLibrary({ fells }: Props) {
  const { routes, notice, loadingId } = useStore(loadRouteDialog.state);
  const [tab, setTab] = useState<(typeof TABS)[number]>(TABS[0]);
  const [width, setWidth] = useState<number>();
  return (
    <View
      style={styles.library}
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
    >
      <View role="tablist" style={styles.tabs}>
        {TABS.map((option) => {
          const { key, label } = option;
          const isChosen = tab === option;
          return (
            <Press
              key={key}
              role="tab"
              aria-selected={isChosen}
              aria-label={`${label}, ${routes[key].length}`}
              onPress={() => setTab(option)}
              style={[styles.tab, isChosen && styles.chosen]}
            >
              <Text style={[styles.tabText, isChosen && styles.chosenText]}>{label}</Text>
              <View style={styles.count}>
                <Text style={styles.countText}>{routes[key].length}</Text>
              </View>
            </Press>
          );
        })}
      </View>
      {notice !== null && <Text style={styles.notice}>{notice}</Text>}
      <FlatList
        key={tab.key}
        data={routes[tab.key]}
        keyExtractor={({ id }) => String(id)}
        initialNumToRender={4}
        maxToRenderPerBatch={4}
        windowSize={5}
        contentContainerStyle={styles.list}
        ListEmptyComponent={<Text style={styles.empty}>{tab.empty}</Text>}
        renderItem={({ item }) => (
          <LibraryRouteCard
            route={item}
            fells={fells}
            width={width && width - 2 * SIDE}
            isLoading={item.id === loadingId}
            disabled={loadingId !== null}
          />
        )}
      />
    </View>
  );
}

const SIDE = 16;

const styles = StyleSheet.create({
  library: { flexShrink: 1, gap: 10 },
  tabs: { flexDirection: 'row', gap: 8, paddingHorizontal: SIDE },
  tab: {
    flex: 1,
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 14,
    backgroundColor: 'rgba(255,255,255,0.05)',
  },
  chosen: { backgroundColor: colours.action },
  tabText: { color: colours.muted, fontSize: 15, fontWeight: '700' },
  chosenText: { color: colours.white },
  count: {
    minWidth: 24,
    alignItems: 'center',
    paddingHorizontal: 7,
    paddingVertical: 1,
    borderRadius: 10,
    backgroundColor: 'rgba(0,0,0,0.25)',
  },
  countText: { color: colours.text, fontSize: 12, fontWeight: '700' },
  notice: { paddingHorizontal: SIDE, color: '#facc15', fontSize: 13 },
  list: { gap: 12, paddingHorizontal: SIDE, paddingBottom: 20 },
  empty: { paddingVertical: 40, color: colours.muted, fontSize: 15, textAlign: 'center' },
});
