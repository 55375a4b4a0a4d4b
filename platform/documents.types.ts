export interface PickedDocument {
  /** A copy of the file. The caller must remove it. */
  uri: string;
  name: string;
  /** In bytes, if known. */
  size?: number;
  /** MIME type, if known. */
  type?: string;
}

export interface DocumentChoice {
  /** MIME types to offer, all by default. Phones may not know a file's type, so also check its name. */
  types?: readonly string[];
  several?: boolean;
}

export interface Documents {
  /** Resolves to the picked files, or to none if the user cancels. Rejects if the picker can't open. */
  pick(choice?: DocumentChoice): Promise<PickedDocument[]>;
}
