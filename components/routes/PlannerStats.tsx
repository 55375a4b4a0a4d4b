import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { Text } from '@/components/ui/Text';
import { fellBadgeColor, routeFellLabel } from '@/lib/hills/badgeColours';
import { formatRouteElevationMetres, type PlacedFell, positionRouteFells } from '@/lib/routes/elevationChart';
import { plannerState } from '@/lib/routes/plannerState';
import { formatRouteDuration } from '@/lib/routes/routeFigures';
import { enrichPlannedRouteFell, type HillFeatures } from '@/lib/routes/routeHills';
import { withOpacity } from '@/lib/ui/colour';
import { ASCENT_COLOUR, DESCENT_COLOUR } from '@/lib/ui/dataColours';
import { countWithNoun, formatDistance } from '@/lib/ui/format';
import { CHARCOAL_BORDER, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { RouteElevationChart } from './RouteElevationChart';

const DIFFICULTY_COLOURS = new Map([
  ['Very Easy', '#10b981'],
  ['Easy', '#4ade80'],
  ['Medium', '#f59e0b'],
  ['Hard', '#ef4444'],
  ['Very Hard', '#7c3aed'],
]);
const difficultyColor = (difficulty: string) => DIFFICULTY_COLOURS.get(difficulty) ?? '#64748b';

const UNKNOWN = '—';

interface Props {
  /** The map's hills. They have details that a route's own hills may lack. */
  fells: HillFeatures | null;
}

/** The planned route's distance, time, ascent, elevation profile and hills. */
export function PlannerStats({ fells }: Props) {
  const route = useStore(plannerState, (planner) => planner.route);
  const [width, setWidth] = useState(300);
  const { stats, line } = route;
  if (!stats) return null;
  const profile = stats.elevationProfile ?? [];
  const placed = positionRouteFells(
    route.fells.map((fell) => enrichPlannedRouteFell(fell, fells)),
    line,
    profile.length,
  );
  const isUnknown = stats.elevationUnavailable === true;
  const known = (text: string) => (isUnknown ? UNKNOWN : text);
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <Figure label="DISTANCE" value={formatDistance(stats.distance, { m: 'm' })} />
        <Figure label="EST. TIME" value={known(formatRouteDuration(stats.duration))} />
      </View>
      <View style={styles.divider} />
      <View style={styles.row}>
        <Figure
          label="TOTAL ASCENT"
          value={known(`↑ ${formatRouteElevationMetres(stats.ascent)}`)}
          colour={ASCENT_COLOUR}
        />
        <Figure
          label="TOTAL DESCENT"
          value={known(`↓ ${formatRouteElevationMetres(stats.descent)}`)}
          colour={DESCENT_COLOUR}
        />
      </View>
      {isUnknown && (
        <Text style={styles.note}>
          Terrain data is unavailable. Ascent, descent and walking time cannot be calculated reliably.
        </Text>
      )}
      {profile.length > 1 && (
        <View
          style={styles.block}
          onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
        >
          <View style={styles.blockHead}>
            <Text style={styles.blockTitle}>ELEVATION PROFILE</Text>
            <Difficulty name={stats.difficulty} />
          </View>
          <RouteElevationChart profile={profile} distanceM={stats.distance} width={width} fells={placed} />
        </View>
      )}
      {placed.length > 0 && (
        <View style={styles.block}>
          <View style={styles.blockHead}>
            <Text style={styles.blockTitle}>FELLS ON THIS ROUTE</Text>
            <Text look="tiny">{countWithNoun(placed.length, 'summit')} · in route order</Text>
          </View>
          {placed.map((fell, i) => (
            <FellRow key={fell.id} fell={fell} number={i + 1} />
          ))}
        </View>
      )}
    </View>
  );
}

function Figure({ label, value, colour }: { label: string; value: string; colour?: string }) {
  return (
    <View style={styles.figure}>
      <Text style={styles.label}>{label}</Text>
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.82}
        style={[styles.value, colour !== undefined && { color: colour }]}
      >
        {value}
      </Text>
    </View>
  );
}

function Difficulty({ name }: { name: string }) {
  const colour = difficultyColor(name);
  return (
    <View
      style={[
        styles.difficulty,
        { backgroundColor: withOpacity(colour, 0.12), borderColor: withOpacity(colour, 0.3) },
      ]}
    >
      <Text style={[styles.difficultyText, { color: colour }]}>{name}</Text>
    </View>
  );
}

function FellRow({ fell, number }: { fell: PlacedFell; number: number }) {
  const { bg, text, border } = fellBadgeColor(fell);
  return (
    <View style={[styles.fell, { borderColor: border }]}>
      <View style={[styles.tile, { backgroundColor: bg, borderColor: border }]}>
        <CairnIcon size={19} color={text} />
        <View style={[styles.number, { backgroundColor: text }]}>
          <Text maxFontSizeMultiplier={1} style={styles.numberText}>
            {number}
          </Text>
        </View>
      </View>
      <View style={styles.fellTexts}>
        <Text numberOfLines={2} look="item">
          {fell.name}
        </Text>
        <Text style={[styles.fellList, { color: text }]}>{routeFellLabel(fell)}</Text>
      </View>
      {fell.metres !== null && <Text style={styles.fellHeight}>{fell.metres}m</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 12,
    padding: 14,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  row: { flexDirection: 'row', gap: 12 },
  figure: { flex: 1, gap: 2 },
  label: { color: colours.muted, fontSize: 12, fontWeight: '700', letterSpacing: 0.5 },
  value: { color: colours.text, fontSize: 21, fontWeight: '800', fontVariant: ['tabular-nums'] },
  divider: { height: StyleSheet.hairlineWidth, backgroundColor: 'rgba(255,255,255,0.12)' },
  note: { color: colours.warning, fontSize: 13, lineHeight: 18 },
  block: { gap: 8, paddingTop: 4 },
  blockHead: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  blockTitle: { flexGrow: 1, color: colours.soft, fontSize: 12, fontWeight: '800', letterSpacing: 0.7 },
  difficulty: { paddingHorizontal: 10, paddingVertical: 3, borderRadius: 10, borderWidth: 1 },
  difficultyText: { fontSize: 12, fontWeight: '700' },
  fell: {
    minHeight: 54,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 10,
    paddingVertical: 8,
    borderRadius: 14,
    borderWidth: 1,
  },
  tile: {
    width: 35,
    height: 35,
    borderRadius: 11,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  number: {
    position: 'absolute',
    top: -6,
    right: -6,
    minWidth: 17,
    height: 17,
    paddingHorizontal: 3,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
  },
  numberText: { color: '#111111', fontSize: 10, lineHeight: 13, fontWeight: '900' },
  fellTexts: { flex: 1 },
  fellList: { fontSize: 12, fontWeight: '600' },
  fellHeight: { color: colours.soft, fontSize: 14, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
