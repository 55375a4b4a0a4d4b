export interface FormFile {
  uri: string;
  name: string;
  type: string;
}

/** Adds a file to a form. If the file can't be read, either this or the request rejects. */
export type AppendFile = (form: FormData, field: string, file: FormFile) => Promise<void>;
