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
import { IconButton } from './IconButton';
import { Text, TextInput } from './Text';

/** With a minus, which the decimal keypads lack. */
const SIGNED_KEYPAD = Platform.OS === 'android' ? 'numeric' : 'numbers-and-punctuation';

interface Props extends Omit<TextInputProps, 'value' | 'onChangeText' | 'style' | 'editable'> {
  /** Above the field, and spoken. */
  label: string;
  /** Only spoken: the place says what the field is for. */
  hidesLabel?: boolean;
  /** After the label: "(kg)". */
  measure?: string;
  /** Spoken in place of the label. */
  spoken?: string;
  value: string;
  onChangeText: (value: string) => void;
  Icon?: LucideIcon;
  /** After the value: "kg". */
  unit?: string;
  /** Below the field, until there is an error. */
  note?: string;
  error?: string;
  /** Below the field: how many letters of the limit are used. */
  showsCount?: boolean;
  /** A number that may lie below zero. */
  isSigned?: boolean;
  /** A password, which the eye at its end reveals. */
  isSecret?: boolean;
  /** Of the field in use, "#rrggbb". */
  accent?: string;
  disabled?: boolean;
  /** A text of several paragraphs: the field begins with room for them. */
  isLong?: boolean;
  ref?: Ref<PlainTextInput>;
}

export function TextField(props: Props) {
  const {
    label,
    hidesLabel,
    measure,
    spoken = label,
    Icon,
    unit,
    note,
    error,
    showsCount,
    isSigned,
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
      {!hidesLabel && <FieldLabel text={label} measure={measure} />}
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
          keyboardType={isSigned ? SIGNED_KEYPAD : input.keyboardType}
          // A longer text from elsewhere stays whole: it can only get shorter.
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
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.1)',
    backgroundColor: 'rgba(255,255,255,0.06)',
  },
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
