export type MediaKind = 'image' | 'video';

export interface PickedPhoto {
  /** A copy of the file. The caller must remove it. */
  uri: string;
  kind: MediaKind;
  /** The id in the photo library. Missing if the user picked the file elsewhere. */
  id?: string;
  name?: string;
  /** MIME type, if known. */
  type?: string;
  /** In bytes, if known. */
  size?: number;
}

export interface PhotoChoice {
  /** Photos only, by default. */
  kinds?: readonly MediaKind[];
  /** 1 by default. Some phones let the user pick more. */
  max?: number;
  /** Compression quality from 0 to 1. The default is 0.85. */
  quality?: number;
  /** Lets the user crop the picture to a square. Only for a single picture, and not in browsers. */
  square?: boolean;
}

/** A photo or video in the phone's library. This is the original, not a copy. */
export interface LibraryPhoto {
  id: string;
  uri: string;
  name: string;
  kind: MediaKind;
  /** Milliseconds since the epoch, when known. */
  creationTime: number | null;
}

export interface LibrarySpan {
  /** Milliseconds since the epoch. */
  from: number;
  to: number;
  max: number;
  /** Photos only, by default. */
  kinds?: readonly MediaKind[];
}

export interface Photos {
  /** Resolves to what the user picks, or to nothing if they cancel. Rejects if the library can't open. */
  pick(choice: PhotoChoice): Promise<PickedPhoto[]>;
  /**
   * Whether the app can search a photo library. Browsers have none, and builds for an app store have no access.
   * Offer the picker there.
   */
  readonly hasLibrary: boolean;
  /** Whether the app may search the library for these kinds. */
  permission(kinds?: readonly MediaKind[]): Promise<boolean>;
  /** Asks the user, unless the phone no longer lets the app ask. */
  requestPermission(kinds?: readonly MediaKind[]): Promise<boolean>;
  /**
   * Finds photos and videos that were taken in a span of time, oldest first. It doesn't ask for permission,
   * and finds nothing without it. Rejects if there is no library.
   */
  takenBetween(span: LibrarySpan): Promise<LibraryPhoto[]>;
  /**
   * Adds a copy of a file to the library. Asks for permission if the phone wants one, and rejects without it. Browsers
   * have no library.
   */
  keep(uri: string): Promise<void>;
}
