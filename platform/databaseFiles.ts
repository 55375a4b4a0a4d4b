import type { DatabaseFiles } from './databaseFiles.types';
import { files } from './files';

const PARTS = ['', '-wal', '-shm'];

async function folder() {
  const { defaultDatabaseDirectory } = await import('expo-sqlite');
  return `file://${defaultDatabaseDirectory}/`;
}

export const databaseFiles = {
  async setAside(name) {
    await databaseFiles.removeSetAside(name);
    const path = (await folder()) + name;
    for (const part of PARTS) {
      if ((await files.info(path + part)).exists) await files.move(path + part, `${path}.damaged${part}`);
    }
  },
  async removeSetAside(name) {
    const path = `${await folder()}${name}.damaged`;
    for (const part of PARTS) await files.remove(path + part);
  },
} satisfies DatabaseFiles;
