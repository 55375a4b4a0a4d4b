import type { Documents } from './documents.types';
import { chooseFiles } from './fileInput.web';

export const documents = {
  // Browsers don't know the types of activity files and would grey them out, so they offer every file.
  pick: async ({ several = false } = {}) =>
    (await chooseFiles({ several })).map((file) => ({
      uri: URL.createObjectURL(file),
      name: file.name,
      size: file.size,
      type: file.type || undefined,
    })),
} satisfies Documents;
