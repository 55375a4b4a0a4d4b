import { readFile } from './files.web';
import type { AppendFile } from './formFile.types';

export const appendFile: AppendFile = async (form, field, { uri, name, type }) => {
  const content = await (await readFile(uri)).arrayBuffer();
  form.append(field, new File([content], name, { type }));
};
