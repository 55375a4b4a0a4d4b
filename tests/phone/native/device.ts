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

/** A phone, with everything that stays on it when the app is closed. */
export interface Device {
  folder: string;
  /** The contents of the phone's secure key store. */
  keys: Map<string, string>;
  permissions: PermissionState;
  /** Tasks that Android sends positions to. It starts the app for them if necessary. */
  locationTasks: Set<string>;
  photos: LibraryPhoto[];
  isOnline: boolean;
  /** What the app has opened outside itself, such as "settings". */
  opened: string[];
}

/** How the app is started. */
export interface Launch {
  link?: string;
  /** The data of the notification that the user tapped to open the app. */
  tapped?: Record<string, unknown>;
  /** Android starts the app only to deliver positions. No screen is drawn. */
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

/** What the played phone gets from the test process. */
export interface Host {
  device: Device;
  launch: Launch;
  send(url: string, request: Request): { reply: Promise<Reply>; cancel(): void };
  onDrawn(): void;
  /** Takes the same arguments as `console.error`. */
  complain(...what: unknown[]): void;
  /** Called when the app uses a function of an Expo module that isn't played. */
  didNothing(what: string): void;
}
