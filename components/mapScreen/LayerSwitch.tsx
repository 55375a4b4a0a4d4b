import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';

interface Props {
  Icon: LucideIcon;
  label: string;
  colour: string;
  /** What the layer has to show, or why it hasn't. */
  detail?: string;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  /** More to choose, below the switch. */
  children?: ReactNode;
}

export function LayerSwitch({ Icon, label, colour, detail, isOn, onChange, children }: Props) {
  const tint = { borderColor: withOpacity(colour, 0.35), backgroundColor: withOpacity(colour, 0.07) };
  return (
    <View style={[styles.card, isOn && tint]}>
      <Press
        role="switch"
        aria-checked={isOn}
        aria-label={label}
        accessibilityHint={detail}
        onPress={() => onChange(!isOn)}
        style={styles.row}
      >
        <View style={[styles.tile, isOn && { backgroundColor: withOpacity(colour, 0.16) }]}>
          <Icon size={21} color={isOn ? colour : colours.soft} />
        </View>
        <View style={styles.texts}>
          <Text style={[styles.label, isOn && styles.white]}>{label}</Text>
          {detail && <Text style={styles.detail}>{detail}</Text>}
        </View>
        <View style={styles.end}>
          <Text style={[styles.state, isOn && { color: colour }]}>{isOn ? 'ON' : 'OFF'}</Text>
          <View style={[styles.track, isOn && { backgroundColor: colour }]}>
            <View style={[styles.thumb, isOn && styles.right]} />
          </View>
        </View>
      </Press>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    borderRadius: 16,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.08)',
    backgroundColor: 'rgba(255,255,255,0.03)',
  },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 },
  tile: {
    width: 42,
    height: 42,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.05)',
  },
  texts: { flex: 1, gap: 1 },
  label: { color: colours.soft, fontSize: 16, fontWeight: '700' },
  white: { color: colours.white },
  detail: { color: colours.muted, fontSize: 13, lineHeight: 18 },
  end: { alignItems: 'center', gap: 4 },
  state: { color: colours.muted, fontSize: 10, fontWeight: '800', letterSpacing: 0.6 },
  track: { width: 42, height: 24, padding: 3, borderRadius: 12, backgroundColor: 'rgba(255,255,255,0.12)' },
  thumb: { width: 18, height: 18, borderRadius: 9, backgroundColor: colours.muted },
  right: { alignSelf: 'flex-end', backgroundColor: colours.white },
});
