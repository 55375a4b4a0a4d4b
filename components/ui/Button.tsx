import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { textColourOn, withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import type { CairnIcon } from './CairnIcon';
import { Press } from './Press';
import { Spinner } from './Spinner';
import { Text } from './Text';

/** The colours of each kind of button. A button can replace its kind's main colour. */
const LOOKS = {
  /** The main action of a screen, card or sheet. There should only be one. */
  main: (colour: string = colours.action) => ({
    text: textColourOn(colour),
    box: { backgroundColor: colour },
  }),
  /** One of several equal actions. */
  outline: (colour: string = colours.soft) => ({
    text: colour,
    box: { borderWidth: 1.5, borderColor: withOpacity(colour, 0.35) },
  }),
  /** For "Cancel", and for actions that few users need. */
  quiet: (colour: string = colours.muted) => ({ text: colour, box: undefined }),
  /** Deletes or removes something. */
  danger: (colour: string = colours.error) => ({
    text: colour,
    box: { backgroundColor: withOpacity(colour, 0.12) },
  }),
};

interface Props {
  label: string;
  onPress: () => void;
  kind?: keyof typeof LOOKS;
  /** "#rrggbb". Replaces the main colour of the kind. */
  colour?: string;
  /** "small" fits into rows and cards. "large" is easy to hit with cold hands. */
  size?: 'small' | 'normal' | 'large';
  Icon?: LucideIcon | typeof CairnIcon;
  /** Drawn after the label. */
  end?: ReactNode;
  /** What screen readers say instead of the label. */
  spoken?: string;
  hint?: string;
  /** For a button that shows and hides something: whether it is shown. */
  isExpanded?: boolean;
  /** Shows a spinner instead of the icon, and the button can't be pressed. */
  isBusy?: boolean;
  /** The action is done, and the label says so. The button can't be pressed any more, but isn't dimmed. */
  isDone?: boolean;
  disabled?: boolean;
  /** For the width, the margins and the opacity only. */
  style?: StyleProp<ViewStyle>;
}

export function Button(props: Props) {
  const {
    label,
    kind = 'main',
    colour,
    size = 'normal',
    Icon,
    isBusy = false,
    isDone = false,
    disabled = false,
  } = props;
  const { text, box } = LOOKS[kind](colour);
  const { icon, ...room } = SIZES[size];
  return (
    <Press
      aria-label={props.spoken ?? label}
      accessibilityHint={props.hint}
      aria-busy={isBusy}
      aria-expanded={props.isExpanded}
      disabled={disabled || isBusy || isDone}
      onPress={props.onPress}
      style={[styles.button, room, box, isDone && styles.done, props.style]}
    >
      {isBusy ? (
        <Spinner isIcon colour={text} />
      ) : (
        Icon && <Icon size={icon} color={text} strokeWidth={2.2} />
      )}
      {label !== '' && (
        <Text style={[styles.label, { color: text }, size !== 'normal' && styles[size]]}>{label}</Text>
      )}
      {!isBusy && props.end}
    </Press>
  );
}

const SIZES = {
  small: { icon: 16, minHeight: 44, paddingHorizontal: 14, paddingVertical: 8, borderRadius: 12 },
  normal: { icon: 18, minHeight: 50, paddingHorizontal: 18, paddingVertical: 12, borderRadius: 14 },
  large: { icon: 22, minHeight: 60, paddingHorizontal: 16, paddingVertical: 12, borderRadius: 18 },
};

const styles = StyleSheet.create({
  button: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
  },
  done: { opacity: 1 },
  label: { flexShrink: 1, fontSize: 16, fontWeight: '700', textAlign: 'center' },
  small: { fontSize: 14 },
  large: { fontSize: 18, fontWeight: '800' },
});
