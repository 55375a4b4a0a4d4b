import type { LucideIcon } from 'lucide-react-native';
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { type Ref, useState } from 'react';
import {
  type TextInput as PlainTextInput,
  Platform,
  StyleSheet,
  type TextInputProps,
  View,
} from 'react-native';
import { withOpacity } from '@/lib/ui/colour';
import { colours, fontFace } from '@/lib/ui/theme';
import { FieldLabel } from './FieldLabel';
import { FIELD_BOX } from './fieldBox';
import { IconButton } from './IconButton';
import { Text, TextInput } from './Text';

/** A keypad with a minus sign, which the decimal keypads don't have. */
const MINUS_KEYPAD = Platform.OS === 'android' ? 'numeric' : 'numbers-and-punctuation';

interface Props extends Omit<TextInputProps, 'value' | 'onChangeText' | 'style' | 'editable'> {
  /** Shown above the field, and read by screen readers. */
  label: string;
  /** Leaves the label to screen readers, if the field's place already shows what it is for. */
  hidesLabel?: boolean;
  /** A unit after the label: "(kg)". */
  labelUnit?: string;
  /** What screen readers say instead of the label. */
  spoken?: string;
  value: string;
  onChangeText: (value: string) => void;
  Icon?: LucideIcon;
  /** A unit after the value: "kg". */
  unit?: string;
  /** Shown below the field, unless there is an error. */
  note?: string;
  error?: string;
  /** Shows below the field how many of the `maxLength` characters are used. */
  showsCount?: boolean;
  /** For digits and a minus sign: a number that can be negative, or a date. */
  hasMinus?: boolean;
  /** For a password. An eye button shows it. */
  isSecret?: boolean;
  /** The colour of the field while it has the focus, as "#rrggbb". */
  accent?: string;
  disabled?: boolean;
  /** For a text of several paragraphs: makes the empty field taller. */
  isLong?: boolean;
  ref?: Ref<PlainTextInput>;
}

export function TextField(props: Props) {
  const {
    label,
    hidesLabel,
    labelUnit,
    spoken = label,
    Icon,
    unit,
    note,
    error,
    showsCount,
    hasMinus,
    isSecret,
    accent,
    disabled,
    isLong,
    ...input
  } = props;
  const { value, maxLength, multiline } = input;
  const colour = accent ?? colours.leaf;
  const [isFocused, setFocused] = useState(false);
  const [isRevealed, setRevealed] = useState(false);
  const count = showsCount && maxLength ? `${value.length}/${maxLength}` : undefined;
  return (
    <View style={styles.field}>
      {!hidesLabel && <FieldLabel text={label} labelUnit={labelUnit} />}
      <View
        style={[
          styles.box,
          isFocused && { borderColor: withOpacity(colour, 0.5), backgroundColor: withOpacity(colour, 0.07) },
          error && styles.wrong,
          disabled && styles.disabled,
        ]}
      >
        {Icon && <Icon size={18} color={isFocused ? colour : colours.muted} />}
        <TextInput
          {...input}
          keyboardType={hasMinus ? MINUS_KEYPAD : input.keyboardType}
          // A text that was already longer isn't cut off, but it can only be made shorter.
          maxLength={maxLength && Math.max(maxLength, value.length)}
          aria-label={spoken}
          editable={!disabled}
          secureTextEntry={isSecret && !isRevealed}
          onFocus={(event) => {
            setFocused(true);
            input.onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            input.onBlur?.(event);
          }}
          style={[styles.input, multiline && styles.tall, isLong && styles.long]}
        />
        {unit && <Text style={styles.unit}>{unit}</Text>}
        {isSecret && (
          <IconButton
            Icon={isRevealed ? EyeOff : Eye}
            label={`${isRevealed ? 'Hide' : 'Show'} ${label.toLowerCase()}`}
            isExpanded={isRevealed}
            size={18}
            onPress={() => setRevealed(!isRevealed)}
            style={styles.reveal}
          />
        )}
      </View>
      {(error || note || count) && (
        <View style={styles.below}>
          <Text role={error ? 'alert' : undefined} style={[styles.note, error && styles.error]}>
            {error ?? note}
          </Text>
          {count && <Text style={styles.count}>{count}</Text>}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 7 },
  box: { ...FIELD_BOX, paddingHorizontal: 14 },
  wrong: { borderColor: colours.error },
  disabled: { opacity: 0.5 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 50,
    paddingHorizontal: 0,
    paddingVertical: 12,
    fontFamily: fontFace('500'),
    fontSize: 16,
    color: colours.text,
  },
  tall: { minHeight: 96, lineHeight: 22, textAlignVertical: 'top' },
  long: { minHeight: 200 },
  unit: { color: colours.muted, fontSize: 15 },
  reveal: { marginRight: -12 },
  below: { flexDirection: 'row', gap: 10 },
  note: { flex: 1, color: colours.muted, fontSize: 13, lineHeight: 18 },
  error: { color: colours.error },
  count: { color: colours.muted, fontSize: 13, fontVariant: ['tabular-nums'] },
});
