import { dialog } from '@/platform/dialog';

export interface Question {
  title: string;
  message?: string;
  /** The label of the button that confirms. */
  yes: string;
  no?: string;
  /** For actions that delete or interrupt something. */
  isDestructive?: boolean;
}

/** Asks the user to confirm. Dismissing the question counts as "no". */
export async function confirm({ title, message, yes, no = 'Cancel', isDestructive }: Question) {
  const answer = await dialog.ask(title, message, [
    { answer: 'no', text: no, style: 'cancel' },
    { answer: 'yes', text: yes, style: isDestructive ? 'destructive' : 'default' },
  ]);
  return answer === 'yes';
}
