import type { Dialogs } from './dialog.types';

/** What was shown, newest last, as "title: message". */
export const shownDialogs: string[] = [];
/** Answers to the next questions, in order. */
export const dialogAnswers: (string | null)[] = [];

export const dialog = {
  async tell(title, message = '') {
    shownDialogs.push(`${title}: ${message}`);
  },
  async ask(title, message, buttons) {
    shownDialogs.push(`${title}: ${message ?? ''}`);
    const answer = dialogAnswers.shift() ?? null;
    return buttons.find((button) => button.answer === answer)?.answer ?? null;
  },
} satisfies Dialogs;
