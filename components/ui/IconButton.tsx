import type { LucideIcon } from 'lucide-react-native';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { Press } from './Press';
import { Spinner } from './Spinner';

interface Props {
  Icon: LucideIcon;
  /** For screen readers, which can't read the icon. */
  label: string;
  hint?: string;
  onPress: () => void;
  colour?: string;
  /** Fills the icon, for something that is liked or saved. */
  isFilled?: boolean;
  /** For a button that switches something on and off: whether it is on. */
  isOn?: boolean;
  /** For a button that shows and hides something: whether it is shown. */
  isExpanded?: boolean;
  /** See `Press`. */
  purpose?: string;
  /** The size of the icon. The button itself is always large enough for a finger. */
  size?: number;
  isBusy?: boolean;
  disabled?: boolean;
  /** For the position and the background. */
  style?: StyleProp<ViewStyle>;
}

export function IconButton(props: Props) {
  const { Icon, colour = colours.muted, size = 22, isBusy = false, disabled = false } = props;
  return (
    <Press
      aria-label={props.label}
      accessibilityHint={props.hint}
      aria-busy={isBusy}
      aria-pressed={props.isOn}
      aria-expanded={props.isExpanded}
      disabled={disabled || isBusy}
      purpose={props.purpose}
      onPress={props.onPress}
      style={[styles.button, props.style]}
    >
      {isBusy ? (
        <Spinner isIcon colour={colour} />
      ) : (
        <Icon size={size} color={colour} fill={props.isFilled ? colour : 'none'} />
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
});
