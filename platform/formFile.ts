import { File } from 'expo-file-system';
import type { AppendFile } from './formFile.types';

/** On a phone, a form accepts any object with a `bytes` function, which is called when the form is sent. */
export const appendFile: AppendFile = async (form, field, { uri, name, type }) => {
  const part: unknown = { name, type, bytes: () => new File(uri).bytes() };
  form.append(field, part as Blob);
};
