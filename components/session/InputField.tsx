import type { ComponentProps } from 'react';
import type { TextInputProps } from 'react-native';
import { TextField } from '@/components/ui/TextField';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

/** Settings for the keyboard and the password manager. */
const KINDS = {
  name: { autoComplete: 'name', textContentType: 'name', autoCapitalize: 'words' },
  email: { autoComplete: 'email', textContentType: 'emailAddress', inputMode: 'email' },
  password: { autoComplete: 'current-password', textContentType: 'password', isSecret: true },
  'new-password': { autoComplete: 'new-password', textContentType: 'newPassword', isSecret: true },
} satisfies Record<string, TextInputProps & { isSecret?: boolean }>;

interface Props extends ComponentProps<typeof TextField> {
  kind: keyof typeof KINDS;
  returnKeyType: 'next' | 'done';
  /** Called when the user presses the return key. */
  onSubmit: () => void;
}

export function InputField({ kind, onSubmit, ...field }: Props) {
  return (
    <TextField
      autoCapitalize="none"
      autoCorrect={false}
      importantForAutofill="yes"
      {...KINDS[kind]}
      {...field}
      accent={colours.purple}
      // Keeps the keyboard open while the return key moves the focus to the next field.
      submitBehavior={field.returnKeyType === 'next' ? 'submit' : 'blurAndSubmit'}
      onSubmitEditing={onSubmit}
    />
  );
}
