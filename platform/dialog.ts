import { Alert } from 'react-native';
import type { Dialogs } from './dialog.types';

export const dialog = {
  tell: (title, message, button = 'OK') =>
    new Promise((resolve) => {
      Alert.alert(title, message, [{ text: button, onPress: () => resolve() }], {
        cancelable: true,
        onDismiss: resolve,
      });
    }),
  ask: (title, message, buttons) =>
    new Promise((resolve) => {
      Alert.alert(
        title,
        message,
        buttons.map(({ answer, text, style }) => ({ text, style, onPress: () => resolve(answer) })),
        { cancelable: true, onDismiss: () => resolve(null) },
      );
    }),
} satisfies Dialogs;
