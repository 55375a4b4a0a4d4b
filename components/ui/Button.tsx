import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { textOn, withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import type { CairnIcon } from './CairnIcon';
import { Press } from './Press';
import { Spinner } from './Spinner';
import { Text } from './Text';

/** `colour` is the kind's own unless the button brings one. */
const LOOKS = {
  /** The one next step of a screen, card or sheet. */
  main: (colour: string = colours.action) => ({ text: textOn(colour), box: { backgroundColor: colour } }),
  /** A step as good as another. */
  outline: (colour: string = colours.soft) => ({
    text: colour,
    box: { borderWidth: 1.5, borderColor: withOpacity(colour, 0.35) },
  }),
  /** The way out, or something for the few. */
  quiet: (colour: string = colours.muted) => ({ text: colour, box: undefined }),
  /** Takes something away. */
  danger: (colour: string = colours.error) => ({
    text: colour,
    box: { backgroundColor: withOpacity(colour, 0.12) },
  }),
};

interface Props {
  label: string;
  onPress: () => void;
  kind?: keyof typeof LOOKS;
  /** "#rrggbb", in place of the kind's own. */
  colour?: string;
  /** Small stands in a row or card, large is for cold hands. */
  size?: 'small' | 'normal' | 'large';
  Icon?: LucideIcon | typeof CairnIcon;
  /** Drawn after the label. */
  end?: ReactNode;
  /** Spoken in place of the label. */
  spoken?: string;
  hint?: string;
  /** Turns a spinner in the icon's place; the button can't be pressed meanwhile. */
  isBusy?: boolean;
  /** It has done what it was there for: its label says so, and stays as bright. */
  isDone?: boolean;
  disabled?: boolean;
  /** The button's place: its width and margins. */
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
      disabled={disabled || isBusy || isDone}
      onPress={props.onPress}
      style={[styles.button, room, box, isDone && styles.done, props.style]}
    >
      {isBusy ? (
        <Spinner isIcon colour={text} />
      ) : (
        Icon && <Icon size={icon} color={text} strokeWidth={2.2} />
      )}
      <Text style={[styles.label, { color: text }, size !== 'normal' && styles[size]]}>{label}</Text>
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
