import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { useDeferredValue, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { KNOWN_CLASSIFICATION_KEYS } from '@/lib/hills/classifications';
import {
  countHillLists,
  type HillListCounts,
  type HillListRow,
  hillListSections,
  PANEL_HILL_LISTS,
  progressText,
} from '@/lib/mapScreen/hillListRows';
import { mapCamera } from '@/lib/mapScreen/mapCamera';
import { loadSummits, mapHillFilter, showHillLists } from '@/lib/mapScreen/summitProgress';
import { mapData } from '@/lib/maps/mapData';
import type { NationalPark } from '@/lib/maps/nationalParks';
import { withOpacity } from '@/lib/ui/colour';
import { countWithNoun } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { ClsRow } from './ClsRow';
import { HillListPanel } from './HillListPanel';
import { ProgressCard, SummitLegend } from './ProgressCard';
import { SheetBody } from './SheetBody';

/** Lets users choose the hill lists on the map, and shows their progress with each list. */
export function ClassificationPanel() {
  const [opened, setOpened] = useState<HillListRow | null>(null);
  // Let the sheet start to slide up before the many rows are rendered.
  const isDrawn = useDeferredValue(true, false);
  const { summitedFellKeys } = useStore(mapHillFilter);
  const fells = useStore(mapData, (data) => data.fells);
  const [counts, setCounts] = useState<HillListCounts | null>(null);
  useEffect(() => {
    // Without the user's summits, there is no progress to count.
    if (!fells || !summitedFellKeys) return setCounts(null);
    let isWanted = true;
    void countHillLists(fells, summitedFellKeys).then((newest) => {
      if (isWanted) setCounts(newest);
    });
    return () => {
      isWanted = false;
    };
  }, [fells, summitedFellKeys]);
  useEffect(() => {
    loadSummits().catch(() => {});
  }, []);
  if (!isDrawn) return null;
  if (opened) return <HillListPanel list={opened} onBack={() => setOpened(null)} />;
  return <ListOfLists counts={counts} onOpen={setOpened} />;
}

interface Props {
  counts: HillListCounts | null;
  onOpen: (list: HillListRow) => void;
}

function ListOfLists({ counts, onOpen }: Props) {
  const park = useStore(mapCamera, (camera) => camera.park);
  const classificationTotals = useStore(mapData, (data) => data.classificationTotals);
  const { summitedFellKeys, progress, hiddenLists } = useStore(mapHillFilter);
  const [isMoreOpen, setMoreOpen] = useState(false);
  const { isLocal, suggested, more } = hillListSections(park);
  const explored = progress && PANEL_HILL_LISTS.find(({ key }) => key === progress.classificationKey);
  const visible = more.filter(({ key }) => !hiddenLists.has(key)).length;

  const rows = (lists: readonly HillListRow[], local?: NationalPark) => (
    <View style={styles.rows}>
      {lists.map((list, at) => (
        <ClsRow
          key={list.key}
          list={list}
          isFirst={at === 0}
          detail={
            (summitedFellKeys && progressText(counts?.get(list.key), classificationTotals.get(list.key))) ??
            (local
              ? `${countWithNoun(local.listCounts[list.key] ?? 0, 'peak')} here`
              : countWithNoun(list.count, 'peak'))
          }
          onOpen={() => onOpen(list)}
        />
      ))}
    </View>
  );

  return (
    <SheetBody>
      {explored && <ProgressCard list={explored} count={counts?.get(explored.key)} />}
      {!progress && <QuickSetup isLocal={isLocal} hasPark={park !== null} suggested={suggested} />}
      {summitedFellKeys && <SummitLegend />}
      {isLocal && park ? (
        <>
          <View style={[styles.park, { backgroundColor: withOpacity(park.accent, 0.14) }]}>
            <CairnIcon size={24} color={park.accent} />
            <View>
              <Text style={[styles.parkName, { color: park.accent }]}>{park.label}</Text>
              <Text look="small">{countWithNoun(suggested.length, 'classification')} in this park</Text>
            </View>
          </View>
          {rows(suggested, park)}
        </>
      ) : (
        <>
          <Text style={styles.label}>POPULAR CLASSIFICATIONS · {suggested.length}</Text>
          {rows(suggested)}
        </>
      )}
      <Press
        aria-label={`${isMoreOpen ? 'Hide' : 'Show'} ${countWithNoun(more.length, 'more classification')}`}
        aria-expanded={isMoreOpen}
        style={styles.more}
        onPress={() => setMoreOpen(!isMoreOpen)}
      >
        <View style={styles.moreTexts}>
          <Text style={styles.moreTitle}>MORE CLASSIFICATIONS</Text>
          <Text look="small">
            {visible > 0
              ? `${visible} currently visible on the map`
              : countWithNoun(more.length, 'additional hill list')}
          </Text>
        </View>
        <Text style={styles.badge}>{more.length}</Text>
        {isMoreOpen ? (
          <ChevronUp size={20} color={colours.muted} />
        ) : (
          <ChevronDown size={20} color={colours.muted} />
        )}
      </Press>
      {isMoreOpen && rows(more)}
    </SheetBody>
  );
}

interface QuickSetupProps {
  isLocal: boolean;
  hasPark: boolean;
  suggested: readonly HillListRow[];
}

function QuickSetup({ isLocal, hasPark, suggested }: QuickSetupProps) {
  const show = (lists: readonly HillListRow[]) =>
    showHillLists(
      lists.map(({ key }) => key),
      KNOWN_CLASSIFICATION_KEYS,
    );
  return (
    <View style={styles.setup}>
      <Text style={styles.label}>QUICK SETUP</Text>
      <View style={styles.buttons}>
        <Button
          size="small"
          Icon={CairnIcon}
          label={isLocal ? 'Show local lists' : 'Show popular lists'}
          spoken={hasPark ? 'Show classifications in this area' : 'Show popular classifications'}
          style={styles.button}
          onPress={() => show(suggested)}
        />
        <Button
          kind="outline"
          size="small"
          Icon={EyeOff}
          label="Hide all"
          spoken="Hide all fell classifications"
          onPress={() => show([])}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  setup: { gap: 8 },
  buttons: { flexDirection: 'row', gap: 10 },
  button: { flex: 1 },
  label: { color: colours.leaf, fontSize: 12, fontWeight: '700', letterSpacing: 1 },
  rows: { borderRadius: 16, backgroundColor: 'rgba(255,255,255,0.035)' },
  park: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, borderRadius: 16 },
  parkName: { fontSize: 17, fontWeight: '800' },
  more: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 16,
    backgroundColor: 'rgba(255,255,255,0.06)',
  },
  moreTexts: { flex: 1 },
  moreTitle: { color: colours.text, fontSize: 13, fontWeight: '700', letterSpacing: 0.8 },
  badge: {
    minWidth: 28,
    paddingHorizontal: 7,
    paddingVertical: 3,
    borderRadius: 10,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.08)',
    color: colours.soft,
    fontSize: 13,
    fontWeight: '700',
    textAlign: 'center',
  },
});
