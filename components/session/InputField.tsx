import type { LucideIcon } from 'lucide-react-native';
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { type Ref, useState } from 'react';
import { Pressable, StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { ACCESSIBLE_FONT_SCALE_LIMIT } from '@/components/ui/Text';
import { fontFace } from '@/lib/ui/theme';
import { FormText } from './FormText';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

/** What the keyboard and the phone's password keeper should know of a field. */
const KINDS = {
  name: { autoComplete: 'name', textContentType: 'name', autoCapitalize: 'words' },
  email: { autoComplete: 'email', textContentType: 'emailAddress', inputMode: 'email' },
  password: { autoComplete: 'current-password', textContentType: 'password' },
  'new-password': { autoComplete: 'new-password', textContentType: 'newPassword' },
} satisfies Record<string, TextInputProps>;

interface Props extends Pick<TextInputProps, 'value' | 'onChangeText' | 'placeholder' | 'maxLength'> {
  kind: keyof typeof KINDS;
  label: string;
  icon: LucideIcon;
  returnKeyType: 'next' | 'done';
  /** The return key was pressed. */
  onSubmit: () => void;
  ref?: Ref<TextInput>;
}

export function InputField({ kind, label, icon: Icon, onSubmit, ...input }: Props) {
  const [isFocused, setFocused] = useState(false);
  const [isRevealed, setRevealed] = useState(false);
  const isSecret = kind === 'password' || kind === 'new-password';
  const RevealIcon = isRevealed ? EyeOff : Eye;
  return (
    <View style={styles.field}>
      <FormText style={styles.label}>{label}</FormText>
      <View style={[styles.box, isFocused && styles.focused]}>
        <Icon size={17} strokeWidth={2} color={isFocused ? colours.purple : colours.textSub} />
        <TextInput
          autoCapitalize="none"
          autoCorrect={false}
          importantForAutofill="yes"
          {...KINDS[kind]}
          {...input}
          accessibilityLabel={label}
          placeholderTextColor="#94a3b8"
          secureTextEntry={isSecret && !isRevealed}
          maxFontSizeMultiplier={ACCESSIBLE_FONT_SCALE_LIMIT}
          // The keyboard stays while the return key leads from field to field.
          submitBehavior={input.returnKeyType === 'next' ? 'submit' : 'blurAndSubmit'}
          onSubmitEditing={onSubmit}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          style={styles.input}
        />
        {isSecret && (
          <Pressable
            role="button"
            aria-label={`${isRevealed ? 'Hide' : 'Show'} ${label.toLowerCase()}`}
            aria-expanded={isRevealed}
            hitSlop={8}
            onPress={() => setRevealed(!isRevealed)}
            style={styles.reveal}
          >
            <RevealIcon size={18} color={isFocused ? colours.purple : colours.textSub} />
          </Pressable>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 7 },
  label: {
    fontSize: 11,
    fontWeight: '700',
    letterSpacing: 1.2,
    textTransform: 'uppercase',
    color: colours.textMuted,
  },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 14,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: colours.inputBorder,
    backgroundColor: colours.input,
  },
  focused: { borderColor: colours.inputFocusBdr, backgroundColor: colours.inputFocusBg },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 50,
    paddingHorizontal: 11,
    fontFamily: fontFace('500'),
    fontSize: 16,
    color: colours.text,
    // The box shows the focus.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  reveal: { width: 48, minHeight: 48, alignItems: 'center', justifyContent: 'center' },
});
