export type MediaKind = 'image' | 'video';

export interface PickedPhoto {
  /** A copy for whoever picks it to remove. */
  uri: string;
  kind: MediaKind;
  /** The library's own name for it; missing when the user chose it elsewhere. */
  id?: string;
  name?: string;
  /** MIME type, when the phone tells. */
  type?: string;
  /** Bytes, when the phone tells. */
  size?: number;
}

export interface PhotoChoice {
  /** Pictures alone unless named. */
  kinds?: readonly MediaKind[];
  /** 1 unless named. The phone may let the user choose more. */
  most?: number;
  /** Share of the picture's quality that is kept, 0.85 unless named. */
  quality?: number;
  /** Lets the user crop the picture to a square; for one picture only. Browsers can't. */
  square?: boolean;
}

/** A picture or video of the phone's library, where it lies. */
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
  most: number;
  /** Pictures alone unless named. */
  kinds?: readonly MediaKind[];
}

export interface Photos {
  /** What the user chooses from the library; nothing when they cancel. Rejects when the phone can't open it. */
  pick(choice: PhotoChoice): Promise<PickedPhoto[]>;
  /** Whether there is a library that can be searched. Browsers have none: offer the picker there. */
  readonly hasLibrary: boolean;
  /** Whether the app may search the library for these kinds. */
  permission(kinds?: readonly MediaKind[]): Promise<boolean>;
  /** Asks the user, unless the phone no longer lets the app ask. */
  requestPermission(kinds?: readonly MediaKind[]): Promise<boolean>;
  /**
   * What was taken in a span of time, the first ones first. None without leave to look, which isn't asked for. Rejects
   * where there is no library.
   */
  takenBetween(span: LibrarySpan): Promise<LibraryPhoto[]>;
}
