import type { ComponentProps } from 'react';
import type { TextInputProps } from 'react-native';
import { TextField } from '@/components/ui/TextField';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

/** What the keyboard and the phone's password keeper should know of a field. */
const KINDS = {
  name: { autoComplete: 'name', textContentType: 'name', autoCapitalize: 'words' },
  email: { autoComplete: 'email', textContentType: 'emailAddress', inputMode: 'email' },
  password: { autoComplete: 'current-password', textContentType: 'password', isSecret: true },
  'new-password': { autoComplete: 'new-password', textContentType: 'newPassword', isSecret: true },
} satisfies Record<string, TextInputProps & { isSecret?: boolean }>;

interface Props extends ComponentProps<typeof TextField> {
  kind: keyof typeof KINDS;
  returnKeyType: 'next' | 'done';
  /** The return key was pressed. */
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
      // The keyboard stays while the return key leads from field to field.
      submitBehavior={field.returnKeyType === 'next' ? 'submit' : 'blurAndSubmit'}
      onSubmitEditing={onSubmit}
    />
  );
}
