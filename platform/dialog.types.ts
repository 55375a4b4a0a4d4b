export interface DialogButton<Answer extends string = string> {
  answer: Answer;
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
}

export interface Dialogs {
  /** Shows a message with one button. Its default label is "OK". */
  tell(title: string, message?: string, button?: string): Promise<void>;
  /** Resolves to the chosen button's answer, or to null when the dialog was dismissed. */
  ask<Answer extends string>(
    title: string,
    message: string | undefined,
    buttons: readonly DialogButton<Answer>[],
  ): Promise<Answer | null>;
}
