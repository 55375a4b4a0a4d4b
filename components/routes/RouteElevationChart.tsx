import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, G, Line, LinearGradient, Path, Stop, Text as SvgText } from 'react-native-svg';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { fellBadgeColor, routeFellLabel } from '@/lib/hills/badgeColours';
import {
  buildElevationChartModel,
  layoutElevationPeakMarkers,
  type PlacedFell,
} from '@/lib/routes/elevationChart';
import { colours, fontFace } from '@/lib/ui/theme';

const HEIGHT = 190;
const GROUND = '#171a17';
const TICK = '#9aa59c';

interface Props {
  /** Metres, evenly spaced along the route. */
  profile: number[];
  distanceM: number;
  width: number;
  /** In the order in which the route passes them. */
  fells: PlacedFell[];
}

type Model = NonNullable<ReturnType<typeof buildElevationChartModel>>;

const peaksOf = (fells: PlacedFell[], { placeAt }: Model, lastIndex: number) =>
  fells.flatMap((fell) => {
    if (fell.profileIndex === null) return [];
    const { x, y } = placeAt(Math.min(lastIndex, fell.profileIndex));
    return [{ fell, pointX: x, pointY: y }];
  });

/** Heights along a planned route, coloured by gradient, with its hills as numbered cairns. */
export function RouteElevationChart({ profile, distanceM, width, fells }: Props) {
  const [selectedId, setSelectedId] = useState<string | null>(null);
  const model = buildElevationChartModel({ profile, distanceM, width, height: HEIGHT });
  if (!model) return null;
  const peaks = layoutElevationPeakMarkers(peaksOf(fells, model, profile.length - 1), width);
  const selected = fells.find(({ id }) => id === selectedId);
  return (
    <View style={styles.chart}>
      {selected ? (
        <SelectedFell fell={selected} onClose={() => setSelectedId(null)} />
      ) : (
        <Text look="small">
          {peaks.length > 0
            ? 'Tap a cairn for summit details'
            : 'Climbs and descents are coloured by gradient'}
        </Text>
      )}
      <View style={styles.drawing}>
        <Drawing model={model} width={width} />
        <Svg width={width} height={HEIGHT} style={StyleSheet.absoluteFill}>
          {peaks.map(({ fell, pointX, pointY, markerX, markerY }) => {
            const { text } = fellBadgeColor(fell);
            return (
              <G key={fell.id}>
                <Line
                  x1={pointX}
                  y1={pointY}
                  x2={markerX}
                  y2={markerY + 11}
                  stroke={text}
                  strokeOpacity={0.58}
                  strokeWidth={1.4}
                />
                <Circle cx={pointX} cy={pointY} r={3.5} fill={GROUND} stroke={text} strokeWidth={1.8} />
              </G>
            );
          })}
        </Svg>
        {peaks.map(({ fell, markerX, markerY }, i) => (
          <PeakMarker
            key={fell.id}
            fell={fell}
            number={i + 1}
            style={{ left: markerX - 22, top: markerY - 22 }}
            onPress={() => setSelectedId(fell.id)}
          />
        ))}
      </View>
    </View>
  );
}

function Drawing({ model, width }: { model: Model; width: number }) {
  const { plotLeft, plotRight, plotBottom, xTicks, yTicks, gradePaths, linePath, areaPath } = model;
  const text = { fontSize: 10, fontFamily: fontFace('600'), fill: TICK };
  return (
    <Svg width={width} height={HEIGHT}>
      <Defs>
        <LinearGradient id="route-elevation-fill" x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor="#7da173" stopOpacity={0.24} />
          <Stop offset="1" stopColor="#7da173" stopOpacity={0.015} />
        </LinearGradient>
      </Defs>
      {yTicks.map(({ y, label }) => (
        <G key={y}>
          <Line x1={plotLeft} x2={plotRight} y1={y} y2={y} stroke="rgba(255,255,255,0.065)" strokeWidth={1} />
          <SvgText {...text} x={plotLeft - 5} y={y + 3} textAnchor="end">
            {label}
          </SvgText>
        </G>
      ))}
      {xTicks.map(({ x, label }, i) => (
        <G key={x}>
          <Line x1={x} x2={x} y1={plotBottom} y2={plotBottom + 4} stroke="rgba(255,255,255,0.1)" />
          {/* The discs mark the two ends. The last label has its own place beside the finish disc. */}
          {i > 0 && i < xTicks.length - 1 && (
            <SvgText {...text} x={x} y={plotBottom + 17} textAnchor="middle">
              {label}
            </SvgText>
          )}
        </G>
      ))}
      <SvgText {...text} x={plotRight - 14} y={plotBottom + 24} textAnchor="end">
        {xTicks.at(-1)?.label}
      </SvgText>
      <Path d={areaPath} fill="url(#route-elevation-fill)" />
      <Path
        d={linePath}
        fill="none"
        stroke="#111827"
        strokeOpacity={0.94}
        strokeWidth={6}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      {gradePaths.map(({ color, path }) => (
        <Path key={color} d={path} fill="none" stroke={color} strokeWidth={3.2} strokeLinecap="round" />
      ))}
      <EndDisc x={plotLeft} y={plotBottom + 20} fill="#22c55e" letter="S" />
      <EndDisc x={plotRight} y={plotBottom + 20} fill={colours.error} letter="F" />
    </Svg>
  );
}

function EndDisc({ x, y, fill, letter }: { x: number; y: number; fill: string; letter: string }) {
  return (
    <>
      <Circle cx={x} cy={y} r={8} fill={fill} stroke="#f7faf6" strokeWidth={1.6} />
      <SvgText
        x={x}
        y={y + 3.5}
        textAnchor="middle"
        fontSize={10}
        fontFamily={fontFace('900')}
        fill={colours.white}
      >
        {letter}
      </SvgText>
    </>
  );
}

const metresOf = ({ metres }: PlacedFell) => (metres === null ? '' : ` · ${metres}m`);

function SelectedFell({ fell, onClose }: { fell: PlacedFell; onClose: () => void }) {
  const { text, border } = fellBadgeColor(fell);
  return (
    <View style={[styles.selected, { borderColor: border }]}>
      <CairnIcon size={16} color={text} />
      <View style={styles.selectedTexts}>
        <Text numberOfLines={2} style={styles.selectedName}>
          {fell.name}
          {metresOf(fell)}
        </Text>
        <Text style={[styles.selectedList, { color: text }]}>{routeFellLabel(fell)}</Text>
      </View>
      <IconButton Icon={X} size={16} label="Close summit details" onPress={onClose} />
    </View>
  );
}

interface MarkerProps {
  fell: PlacedFell;
  number: number;
  style: { left: number; top: number };
  onPress: () => void;
}

function PeakMarker({ fell, number, style, onPress }: MarkerProps) {
  const { text } = fellBadgeColor(fell);
  const height = fell.metres === null ? '' : `, ${fell.metres} metres`;
  return (
    <Press
      aria-label={`${number}. ${fell.name}${height}, ${routeFellLabel(fell)}`}
      onPress={onPress}
      style={[styles.marker, style]}
    >
      <View style={[styles.disc, { borderColor: text }]}>
        <CairnIcon size={19} color={text} />
      </View>
      <View style={[styles.number, { backgroundColor: text }]}>
        <Text maxFontSizeMultiplier={1} style={styles.numberText}>
          {number}
        </Text>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  chart: { gap: 8 },
  drawing: {
    overflow: 'hidden',
    borderRadius: 12,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: 'rgba(255,255,255,0.1)',
    backgroundColor: 'rgba(93,122,82,0.06)',
  },
  selected: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 12,
    borderRadius: 12,
    borderWidth: 1,
  },
  selectedTexts: { flex: 1, paddingVertical: 6 },
  selectedName: { color: colours.text, fontSize: 14, fontWeight: '700' },
  selectedList: { fontSize: 12, fontWeight: '600' },
  marker: { position: 'absolute', width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  disc: {
    width: 29,
    height: 29,
    borderRadius: 15,
    borderWidth: 1.7,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: GROUND,
  },
  number: {
    position: 'absolute',
    top: 4,
    right: 3,
    minWidth: 15,
    height: 15,
    paddingHorizontal: 3,
    borderRadius: 8,
    borderWidth: 1,
    borderColor: GROUND,
    alignItems: 'center',
    justifyContent: 'center',
  },
  numberText: { color: '#111111', fontSize: 9, lineHeight: 11, fontWeight: '900' },
});
