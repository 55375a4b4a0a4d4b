import { Buffer } from 'node:buffer';
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import Sqlite from 'libsql';
import type { Device } from './device';
import { NativeError, SharedObject } from './expoModule';

const bytesOf = (data: Iterable<number>) => Uint8Array.from(data);

/** Plays the file system, with real files in the phone's folder. */
export function createFiles({ folder }: Device) {
  const folders = {
    documentDirectory: `${pathToFileURL(folder)}/files/`,
    cacheDirectory: `${pathToFileURL(folder)}/cache/`,
    bundleDirectory: 'asset:///',
  };
  const pathOf = (uri: string) => {
    if (!uri.startsWith('file://')) throw new NativeError('ERR_FILESYSTEM', `No file of this phone: ${uri}`);
    return fileURLToPath(uri);
  };
  for (const uri of [folders.documentDirectory, folders.cacheDirectory]) {
    mkdirSync(pathOf(uri), { recursive: true });
  }
  return {
    ExponentFileSystem: {
      ...folders,
      async getInfoAsync(uri: string) {
        if (!existsSync(pathOf(uri))) return { exists: false, isDirectory: false };
        const found = statSync(pathOf(uri));
        const times = { modificationTime: found.mtimeMs / 1000 };
        return { exists: true, uri, isDirectory: found.isDirectory(), size: found.size, ...times };
      },
      readAsStringAsync: async (uri: string) => readFileSync(pathOf(uri), 'utf8'),
      writeAsStringAsync: async (uri: string, text: string) => writeFileSync(pathOf(uri), text),
      async deleteAsync(uri: string, { idempotent }: { idempotent: boolean }) {
        rmSync(pathOf(uri), { recursive: true, force: idempotent });
      },
      copyAsync: async ({ from, to }: { from: string; to: string }) => copyFileSync(pathOf(from), pathOf(to)),
      moveAsync: async ({ from, to }: { from: string; to: string }) => renameSync(pathOf(from), pathOf(to)),
      makeDirectoryAsync: async (uri: string, { intermediates }: { intermediates: boolean }) =>
        void mkdirSync(pathOf(uri), { recursive: intermediates }),
      readDirectoryAsync: async (uri: string) => Array.from(readdirSync(pathOf(uri))),
    },
    FileSystem: {
      ...folders,
      FileSystemFile: class extends SharedObject {
        constructor(readonly uri: string) {
          super();
        }
        validatePath() {}
        bytes = async () => bytesOf(readFileSync(pathOf(this.uri)));
      },
    },
  };
}

type Row = unknown[];

/** Plays the database module, with a real SQLite. */
export function createDatabases({ folder }: Device) {
  class NativeDatabase extends SharedObject {
    readonly sqlite: Sqlite.Database;
    constructor(path: string) {
      super();
      this.sqlite = new Sqlite(path);
    }
    initAsync = async () => {};
    execAsync = async (sql: string) => void this.sqlite.exec(sql);
    async prepareAsync(statement: NativeStatement, sql: string) {
      statement.sqlite = this.sqlite.prepare(sql);
    }
  }
  class NativeStatement extends SharedObject {
    sqlite!: Sqlite.Statement;
    private rows: Row[] = [];
    async runAsync(_: NativeDatabase, values: Record<number, unknown>) {
      const bound: unknown[] = [];
      for (const [at, value] of Object.entries(values)) bound[Number(at)] = value;
      if (!this.sqlite.reader) {
        const { changes, lastInsertRowid } = this.sqlite.run(bound);
        return { changes, lastInsertRowId: Number(lastInsertRowid), firstRowValues: [] };
      }
      const found = this.sqlite.raw(true).all(bound) as Row[];
      this.rows = found.map((row) =>
        Array.from(row, (cell) => (Buffer.isBuffer(cell) ? bytesOf(cell) : cell)),
      );
      return { changes: 0, lastInsertRowId: 0, firstRowValues: this.rows.shift() ?? [] };
    }
    getColumnNamesAsync = async () =>
      this.sqlite.reader ? Array.from(this.sqlite.columns(), ({ name }) => name) : [];
    stepAsync = async () => this.rows.shift() ?? null;
    getAllAsync = async () => this.rows.splice(0);
    finalizeAsync = async () => {};
  }
  return {
    ExpoSQLite: {
      defaultDatabaseDirectory: `${folder}/files/SQLite`,
      ensureDatabasePathExistsAsync: async (path: string) =>
        void mkdirSync(dirname(path), { recursive: true }),
      NativeDatabase,
      NativeStatement,
    },
  };
}

export const createKeyStore = ({ keys }: Device) => ({
  ExpoSecureStore: {
    getValueWithKeyAsync: async (key: string) => keys.get(key) ?? null,
    setValueWithKeyAsync: async (value: string, key: string) => void keys.set(key, value),
    deleteValueWithKeyAsync: async (key: string) => void keys.delete(key),
  },
});
