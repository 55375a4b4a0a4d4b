import { dialog } from '@/platform/dialog';

export interface Question {
  title: string;
  message?: string;
  /** The button that goes on. */
  yes: string;
  no?: string;
  /** For what can't be undone. */
  isDestructive?: boolean;
}

/** Asks whether to go on. A question that is dismissed was answered with no. */
export async function confirm({ title, message, yes, no = 'Cancel', isDestructive }: Question) {
  const answer = await dialog.ask(title, message, [
    { answer: 'no', text: no, style: 'cancel' },
    { answer: 'yes', text: yes, style: isDestructive ? 'destructive' : 'default' },
  ]);
  return answer === 'yes';
}
