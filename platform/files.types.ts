export interface FileInfo {
  exists: boolean;
  /** Bytes; 0 for a folder and for a file that isn't there. */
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

/** Files and folders by address; an address of a folder ends with "/". */
export interface FileStore {
  /** Kept until the app is removed. */
  readonly documents: string;
  /** The system may empty it when storage is short. */
  readonly cache: string;
  info(uri: string): Promise<FileInfo>;
  /** Rejects when the file isn't there. */
  read(uri: string): Promise<string>;
  /** For files that aren't UTF-8. */
  readBytes(uri: string): Promise<Uint8Array>;
  /** Rejects when the folder isn't there or storage is full. */
  write(uri: string, text: string): Promise<void>;
  /** Replaces the target when there is one. */
  move(from: string, to: string): Promise<void>;
  /** The same, but the first stays: it may also be a file that the user has chosen. */
  copy(from: string, to: string): Promise<void>;
  /** Removes a file, or a folder with all it holds; nothing there is no failure. */
  remove(uri: string): Promise<void>;
  makeFolder(uri: string): Promise<void>;
  /** Names in a folder; none when the folder isn't there. */
  list(uri: string): Promise<string[]>;
  freeBytes(): Promise<number>;
  download(address: string, to: string, options?: DownloadOptions): Promise<DownloadResult>;
}
