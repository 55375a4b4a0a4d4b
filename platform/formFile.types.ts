export interface FormFile {
  /** Where the file lies on the phone. */
  uri: string;
  name: string;
  type: string;
}

/** Adds a file of the phone's to a form; rejects when it can't be read. */
export type AppendFile = (form: FormData, field: string, file: FormFile) => Promise<void>;
