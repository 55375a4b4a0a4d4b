import type { DatabaseFiles } from './databaseFiles.types';
import { files } from './files.node';

const PARTS = ['', '-wal', '-shm'];
const aside = (name: string, part: string) => `${files.documents}${name}.damaged${part}`;

export const databaseFiles = {
  async setAside(name) {
    await databaseFiles.removeSetAside(name);
    for (const part of PARTS) {
      const path = files.documents + name + part;
      if ((await files.info(path)).exists) await files.move(path, aside(name, part));
    }
  },
  async removeSetAside(name) {
    for (const part of PARTS) await files.remove(aside(name, part));
  },
} satisfies DatabaseFiles;
