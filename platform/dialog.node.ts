import type { Dialogs } from './dialog.types';

/** What was shown, newest last, as "title: message". */
export const shown: string[] = [];
/** Answers to the next questions, in order. */
export const answers: (string | null)[] = [];

export const dialog = {
  async tell(title, message = '') {
    shown.push(`${title}: ${message}`);
  },
  async ask(title, message, buttons) {
    shown.push(`${title}: ${message ?? ''}`);
    const answer = answers.shift() ?? null;
    return buttons.find((button) => button.answer === answer)?.answer ?? null;
  },
} satisfies Dialogs;
