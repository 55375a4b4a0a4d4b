import BatteryWarning from 'lucide-react-native/icons/battery-warning';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { IconTile } from '@/components/ui/IconTile';
import { Notice } from '@/components/ui/Notice';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL, colours } from '@/lib/ui/theme';
import type { RecordingPhaseProps } from './viewTypes';

type ChipProps = Pick<RecordingPhaseProps, 'paused' | 'gpsLost' | 'repairGps'>;

interface Props extends ChipProps, Pick<RecordingPhaseProps, 'selectedType'> {
  /** Shown below the activity's name. */
  children: ReactNode;
}

/** With larger text, the chip would leave no room for the activity's name. */
const CHIP_FONT_SCALE = 1.2;

export function FallbackBanner() {
  return (
    <Notice
      kind="warning"
      Icon={BatteryWarning}
      text="Background GPS unavailable — keep screen on for continuous track."
      style={styles.banner}
    />
  );
}

export function RecordingHeader({ selectedType, children, ...chip }: Props) {
  return (
    <View style={styles.header}>
      <IconTile Icon={ACTIVITY_TYPE_ICONS[selectedType.key]} colour={selectedType.color} size={44} />
      <View style={styles.texts}>
        <Text style={[styles.type, { color: selectedType.color }]}>{selectedType.label}</Text>
        {children}
      </View>
      <StateChip {...chip} />
    </View>
  );
}

function StateChip({ paused, gpsLost, repairGps }: ChipProps) {
  if (paused) return <Chip text="PAUSED" colour={colours.warning} />;
  if (!gpsLost) return <Chip text="RECORDING" colour={colours.good} />;
  return (
    <Press
      aria-label="GPS lost. Try to reconnect"
      accessibilityHint="Checks location permission and services, then restarts GPS tracking"
      onPress={repairGps}
      style={[styles.chip, styles.lost]}
    >
      <Text maxFontSizeMultiplier={CHIP_FONT_SCALE} style={[styles.chipText, styles.lostText]}>
        GPS LOST · FIX
      </Text>
    </Press>
  );
}

function Chip({ text, colour }: { text: string; colour: string }) {
  return (
    <View style={[styles.chip, { borderColor: colour, backgroundColor: withOpacity(colour, 0.14) }]}>
      <View style={[styles.dot, { backgroundColor: colour }]} />
      <Text maxFontSizeMultiplier={CHIP_FONT_SCALE} style={[styles.chipText, { color: colour }]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { marginHorizontal: 12 },
  header: {
    // As high as the button that appears when GPS is lost, so that nothing moves.
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 12,
  },
  texts: { flex: 1 },
  type: { fontSize: 18, fontWeight: '800' },
  chip: {
    minHeight: 34,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingHorizontal: 12,
    borderRadius: 22,
    borderWidth: 1,
  },
  dot: { width: 9, height: 9, borderRadius: 5 },
  chipText: { fontSize: 13, fontWeight: '800', letterSpacing: 0.6 },
  lost: { minHeight: 48, paddingHorizontal: 16, borderColor: '#f97316', backgroundColor: '#f97316' },
  lostText: { color: CHARCOAL, fontSize: 14 },
});
