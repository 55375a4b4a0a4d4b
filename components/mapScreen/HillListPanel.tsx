import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { ClassificationIcon } from '@/components/hills/ClassificationIcon';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { SearchField } from '@/components/ui/SearchField';
import { Text } from '@/components/ui/Text';
import { searchText } from '@/lib/hills/searchText';
import { matchesSummitMode } from '@/lib/hills/summitMode';
import { type HillListRow, hillsOfList } from '@/lib/mapScreen/hillListRows';
import { flyTo } from '@/lib/mapScreen/mapCamera';
import { closeOverlay, pressGuard } from '@/lib/mapScreen/mapScreen';
import { exitSummitProgress, mapHillFilter, startSummitProgress } from '@/lib/mapScreen/summitProgress';
import { isHillSummited } from '@/lib/maps/catalogue';
import type { MapFellFeature } from '@/lib/maps/features';
import { mapData } from '@/lib/maps/mapData';
import { parkInText } from '@/lib/maps/nationalParks';
import { withOpacity } from '@/lib/ui/colour';
import { formatCount, roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { FlatList } from '@/platform/flatList';
import { LayerVisibilityButton } from './ClsRow';
import { ExitProgress, ProgressModes, SummitLegend } from './ProgressCard';

interface Props {
  list: HillListRow;
  onBack: () => void;
}

/** Shows one hill list. Users can search its hills, move the map to a hill, and see their progress on the map. */
export function HillListPanel({ list, onBack }: Props) {
  const { key, label, colour } = list;
  const [text, setText] = useState('');
  const fells = useStore(mapData, (data) => data.fells);
  const { summitedFellKeys, progress } = useStore(mapHillFilter);
  const hills = useMemo(() => fells && hillsOfList(fells, key), [fells, key]);
  const isSummited = (hill: MapFellFeature) => isHillSummited(hill, summitedFellKeys);
  const isExplored = progress?.classificationKey === key;
  const mode = isExplored ? progress.mode : 'all';
  const query = searchText(text.trim());
  const shown = hills?.filter(
    (hill) => matchesSummitMode(mode, isSummited(hill)) && searchText(hill.properties.name).includes(query),
  );
  const climbed = hills?.filter(isSummited).length ?? 0;

  function explore() {
    pressGuard.armSheetTouchGuard();
    closeOverlay(() => startSummitProgress(key));
  }

  return (
    <FlatList
      data={shown ?? []}
      keyExtractor={(hill, at) => `${hill.properties.slug ?? hill.properties.name} ${at}`}
      renderItem={({ item }) => <Hill hill={item} isSummited={summitedFellKeys && isSummited(item)} />}
      initialNumToRender={12}
      keyboardShouldPersistTaps="handled"
      style={styles.list}
      contentContainerStyle={styles.content}
      ListEmptyComponent={<Text style={styles.none}>{hills ? 'No results' : 'Loading...'}</Text>}
      ListHeaderComponent={
        <View style={styles.top}>
          <View style={styles.head}>
            <IconButton
              Icon={ArrowLeft}
              label="Back to classifications"
              colour={colours.soft}
              onPress={() => {
                if (progress) exitSummitProgress();
                onBack();
              }}
            />
            <ClassificationIcon classification={key} size={28} colour={colour} />
            <Text role="heading" style={styles.title}>
              {label}
            </Text>
            <LayerVisibilityButton list={list} />
            {progress && <ExitProgress />}
          </View>
          <Press
            aria-label={`Explore my ${label} progress on the map`}
            onPress={explore}
            style={[styles.explore, isExplored && styles.explored]}
          >
            <Text style={styles.exploreTitle}>Explore My Progress</Text>
            <Text style={styles.exploreText}>
              {summitedFellKeys
                ? `You have climbed ${formatCount(climbed)} of ${formatCount(hills?.length ?? 0)}`
                : 'See the hills you have climbed on the map'}
            </Text>
          </Press>
          {isExplored && <ProgressModes colour={colour} />}
          <SummitLegend />
          <SearchField
            label={`Search ${label}`}
            placeholder={`Search ${label}...`}
            text={text}
            onChangeText={setText}
          />
        </View>
      }
    />
  );
}

const SUMMITED = { word: 'Summited', dot: '#10b981', text: '#86efac' };
const NOT_YET = { word: 'Not yet', dot: colours.faint, text: colours.muted };

interface HillProps {
  hill: MapFellFeature;
  /** Null while it isn't known. */
  isSummited: boolean | null;
}

function Hill({ hill, isSummited }: HillProps) {
  const { name, area, metres } = hill.properties;
  const place = typeof area === 'string' ? area : '';
  const status = isSummited ? SUMMITED : NOT_YET;
  return (
    <Press
      style={styles.hill}
      onPress={() => {
        pressGuard.armSheetTouchGuard();
        closeOverlay(() => flyTo(hill.geometry.coordinates, 14, 800));
      }}
    >
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {place !== '' && (
          <Text numberOfLines={1} style={[styles.area, { color: parkInText(place)?.accent ?? '#86a67b' }]}>
            {place}
          </Text>
        )}
      </View>
      {isSummited !== null && (
        <View style={styles.status}>
          <View style={[styles.dot, { backgroundColor: status.dot }]} />
          <Text style={[styles.area, { color: status.text }]}>{status.word}</Text>
        </View>
      )}
      <Text style={[styles.height, isSummited && { color: SUMMITED.text }]}>
        {Number(metres) > 0 ? `${roundHalfUp(Number(metres))}m` : '—m'}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 0, flexShrink: 1, outlineStyle: 'solid', outlineWidth: 0 },
  content: { paddingHorizontal: 14, paddingBottom: 34 },
  top: { gap: 12, paddingVertical: 10 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, color: colours.text, fontSize: 19, fontWeight: '800' },
  explore: {
    minHeight: 56,
    justifyContent: 'center',
    padding: 12,
    borderRadius: 16,
    backgroundColor: colours.action,
  },
  explored: { backgroundColor: '#48633f' },
  exploreTitle: { color: colours.white, fontSize: 16, fontWeight: '800' },
  exploreText: { color: withOpacity(colours.white, 0.85), fontSize: 13 },
  none: { paddingVertical: 24, color: colours.muted, fontSize: 14, textAlign: 'center' },
  hill: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 4,
    borderTopWidth: 1,
    borderTopColor: 'rgba(255,255,255,0.05)',
  },
  texts: { flex: 1 },
  name: { color: colours.text, fontSize: 15, fontWeight: '600' },
  area: { fontSize: 12 },
  status: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  height: { minWidth: 52, color: colours.soft, fontSize: 14, fontWeight: '700', textAlign: 'right' },
});
