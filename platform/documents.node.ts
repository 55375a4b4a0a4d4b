import type { DocumentChoice, Documents, PickedDocument } from './documents.types';

/** Lets a test control the file picker. */
export const fakeDocumentPicker = {
  /** What the user picks next. An error if the picker doesn't open. */
  choice: [] as PickedDocument[] | Error,
  /** The options of the app's last call. */
  asked: undefined as DocumentChoice | undefined,
};

export const documents = {
  async pick(choice) {
    fakeDocumentPicker.asked = choice;
    if (fakeDocumentPicker.choice instanceof Error) throw fakeDocumentPicker.choice;
    return fakeDocumentPicker.choice;
  },
} satisfies Documents;
