import { Alert } from 'react-native';
import { appState } from './appState';
import type { DialogButton, Dialogs } from './dialog.types';

/** The functions that show the dialogs without an answer. The newest comes last. */
let unanswered: (() => void)[] = [];
let timesShown = 0;

/**
 * React Native shows one dialog at a time, and loses those that open while the phone is locked or is just being locked.
 * So this shows the newest again whenever the app comes to the front. Once it is answered, the one before it returns.
 */
function showNewest() {
  if (appState.current() === 'active') unanswered.at(-1)?.();
}
appState.subscribe(showNewest);

const ask = <Answer extends string>(
  title: string,
  message: string | undefined,
  buttons: readonly DialogButton<Answer>[],
) =>
  new Promise<Answer | null>((resolve) => {
    function finish(answer: Answer | null) {
      if (!unanswered.includes(show)) return;
      unanswered = unanswered.filter((other) => other !== show);
      resolve(answer);
      showNewest();
    }
    function show() {
      timesShown += 1;
      const number = timesShown;
      const options = buttons.map(({ answer, text, style }) => ({
        text,
        style,
        onPress: () => finish(answer),
      }));
      // The next dialog also dismisses this one, and so does Android when it closes the screens of a locked phone.
      const onDismiss = () => number === timesShown && appState.current() === 'active' && finish(null);
      Alert.alert(title, message, options, { cancelable: true, onDismiss });
    }
    unanswered.push(show);
    showNewest();
  });

export const dialog = {
  tell: async (title, message, button = 'OK') =>
    void (await ask(title, message, [{ answer: 'ok', text: button }])),
  ask,
} satisfies Dialogs;
