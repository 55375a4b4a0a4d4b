import { readFile } from 'node:fs/promises';
import type { AppendFile } from './formFile.types';

export const appendFile: AppendFile = async (form, field, { uri, name, type }) => {
  form.append(field, new File([new Uint8Array(await readFile(new URL(uri)))], name, { type }));
};
