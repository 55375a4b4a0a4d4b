export interface FileInfo {
  exists: boolean;
  /** In bytes. 0 for a folder, and for a file that doesn't exist. */
  size: number;
  isFolder: boolean;
  /** Milliseconds since the epoch; 0 when unknown. */
  modifiedAt: number;
}

export interface DownloadOptions {
  headers?: Record<string, string>;
  signal?: AbortSignal;
  onProgress?: (receivedBytes: number, totalBytes: number | null) => void;
}

export interface DownloadResult {
  status: number;
  size: number;
  contentType: string | null;
}

/** Files and folders, named by their URI. The URI of a folder ends with "/". */
export interface FileStore {
  /** The folder for files that are kept until the app is uninstalled. */
  readonly documents: string;
  /** The folder for files that the system may delete when storage runs low. */
  readonly cache: string;
  info(uri: string): Promise<FileInfo>;
  /** Rejects if the file doesn't exist. */
  read(uri: string): Promise<string>;
  /** For files that aren't UTF-8. */
  readBytes(uri: string): Promise<Uint8Array>;
  /** Rejects if the folder doesn't exist or storage is full. */
  write(uri: string, text: string): Promise<void>;
  /** Replaces the target if it exists. */
  move(from: string, to: string): Promise<void>;
  /** Replaces the target if it exists. `from` may also be a file that the user has picked. */
  copy(from: string, to: string): Promise<void>;
  /** Removes a file, or a folder with all its contents. Does nothing if it doesn't exist. */
  remove(uri: string): Promise<void>;
  makeFolder(uri: string): Promise<void>;
  /** Names of the files in a folder. Empty if the folder doesn't exist. */
  list(uri: string): Promise<string[]>;
  freeBytes(): Promise<number>;
  download(address: string, to: string, options?: DownloadOptions): Promise<DownloadResult>;
}
