import { File } from 'expo-file-system';
import type { AppendFile } from './formFile.types';

/** The phone's requests take any part that can give its bytes; they are read as the form is sent. */
export const appendFile: AppendFile = async (form, field, { uri, name, type }) => {
  const part: unknown = { name, type, bytes: () => new File(uri).bytes() };
  form.append(field, part as Blob);
};
