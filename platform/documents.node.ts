import type { DocumentChoice, Documents, PickedDocument } from './documents.types';

/** The phone's documents as a test wants them. */
export const documentPicker = {
  /** What the user chooses next; an error when the picker doesn't open. */
  choice: [] as PickedDocument[] | Error,
  /** What the picker was last asked for. */
  asked: undefined as DocumentChoice | undefined,
};

export const documents = {
  async pick(choice) {
    documentPicker.asked = choice;
    if (documentPicker.choice instanceof Error) throw documentPicker.choice;
    return documentPicker.choice;
  },
} satisfies Documents;
