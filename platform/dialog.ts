import { Alert } from 'react-native';
import { appState } from './appState';
import type { Dialogs } from './dialog.types';

/** Waits until the app is in front: React Native loses a dialog that is opened while the phone is locked. */
function show(...dialog: Parameters<typeof Alert.alert>) {
  if (appState.current() === 'active') return Alert.alert(...dialog);
  const forget = appState.subscribe((state) => {
    if (state !== 'active') return;
    forget();
    Alert.alert(...dialog);
  });
}

export const dialog = {
  tell: (title, message, button = 'OK') =>
    new Promise((resolve) => {
      show(title, message, [{ text: button, onPress: () => resolve() }], {
        cancelable: true,
        onDismiss: resolve,
      });
    }),
  ask: (title, message, buttons) =>
    new Promise((resolve) => {
      show(
        title,
        message,
        buttons.map(({ answer, text, style }) => ({ text, style, onPress: () => resolve(answer) })),
        { cancelable: true, onDismiss: () => resolve(null) },
      );
    }),
} satisfies Dialogs;
