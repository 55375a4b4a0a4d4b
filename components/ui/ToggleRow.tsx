import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { IconTile } from './IconTile';
import { Press } from './Press';
import { Spinner } from './Spinner';
import { Text } from './Text';

interface Props {
  label: string;
  text?: string;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  Icon?: LucideIcon;
  /** A short warning below the text, in red, such as "Hidden from others". */
  badge?: string;
  /** The colour of the icon. */
  colour?: string;
  /** The colour of what is switched on and off. With it, the row also shows "ON" or "OFF". */
  accent?: string;
  /** What screen readers say, if the label describes the current state and not what is switched. */
  spoken?: string;
  isBusy?: boolean;
  disabled?: boolean;
}

/** The whole row can be pressed, because the switch alone is too small for cold fingers. */
export function ToggleRow(props: Props) {
  const {
    label,
    text,
    isOn,
    onChange,
    Icon,
    accent,
    colour = colours.muted,
    isBusy = false,
    disabled = false,
  } = props;
  return (
    <Press
      role="switch"
      aria-label={props.spoken ?? label}
      accessibilityHint={text}
      aria-checked={isOn}
      aria-busy={isBusy}
      disabled={disabled || isBusy}
      purpose={isOn ? 'off' : 'on'}
      onPress={() => onChange(!isOn)}
      style={styles.row}
    >
      {Icon &&
        (accent ? (
          <IconTile Icon={Icon} colour={isOn ? accent : colours.soft} size={42} />
        ) : (
          <Icon size={22} color={colour} />
        ))}
      <View style={styles.texts}>
        <Text style={[styles.label, !isOn && styles.offLabel]}>{label}</Text>
        {text && <Text look="note">{text}</Text>}
        {props.badge && <Text style={styles.badge}>{props.badge}</Text>}
      </View>
      {isBusy && <Spinner isIcon colour={colours.muted} />}
      <View style={styles.end}>
        {accent && <Text style={[styles.state, isOn && { color: accent }]}>{isOn ? 'ON' : 'OFF'}</Text>}
        <View style={[styles.track, isOn && styles.on, isOn && accent && { backgroundColor: accent }]}>
          <View style={styles.knob} />
        </View>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 14, paddingVertical: 8 },
  texts: { flex: 1, gap: 2 },
  label: { color: colours.text, fontSize: 16, fontWeight: '600' },
  offLabel: { color: colours.soft },
  badge: { color: colours.error, fontSize: 13, fontWeight: '600' },
  end: { alignItems: 'center', gap: 4 },
  state: { color: colours.muted, fontSize: 10, fontWeight: '800', letterSpacing: 0.6 },
  track: { width: 50, padding: 3, borderRadius: 15, alignItems: 'flex-start', backgroundColor: '#475569' },
  on: { alignItems: 'flex-end', backgroundColor: colours.action },
  knob: { width: 24, height: 24, borderRadius: 12, backgroundColor: colours.text },
});
