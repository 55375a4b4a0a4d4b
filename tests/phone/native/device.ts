import type { PermissionState } from './permissions';

export interface Fix {
  timestamp: number;
  coords: { latitude: number; longitude: number; altitude: number; accuracy: number };
}

export interface LibraryPhoto {
  id: string;
  uri: string;
  filename: string;
  creationTime: number;
}

/** A phone with what stays on it when the app has been closed. */
export interface Device {
  folder: string;
  /** The key store. */
  keys: Map<string, string>;
  permissions: PermissionState;
  /** Android goes on handing positions to these, and starts the app for them. */
  locationTasks: Set<string>;
  photos: LibraryPhoto[];
  /** Other parts of the phone that the app has opened. */
  opened: string[];
}

/** How the app is started. */
export interface Launch {
  link?: string;
  /** The data of the notification that was tapped. */
  tapped?: Record<string, unknown>;
  /** Android starts the app for its positions alone: no screen is drawn. */
  inBackground?: boolean;
}

export interface Reply {
  status: number;
  body: Buffer;
}

export interface Request {
  method: string;
  headers: [string, string][];
  body: Uint8Array<ArrayBuffer> | null;
}

/** What the played half takes from Node. */
export interface Host {
  device: Device;
  launch: Launch;
  send(url: string, request: Request): { reply: Promise<Reply>; cancel(): void };
  onDrawn(): void;
  /** Takes what `console.error` takes. */
  complain(...what: unknown[]): void;
  /** A module of Expo's was asked for something that isn't played. */
  didNothing(what: string): void;
}
