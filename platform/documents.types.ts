export interface PickedDocument {
  /** A copy for whoever picks it to remove. */
  uri: string;
  name: string;
  /** Bytes, when the phone tells. */
  size?: number;
  /** MIME type, when the phone tells. */
  type?: string;
}

export interface DocumentChoice {
  /** MIME types to offer; any without them. Phones know many files only as bytes: judge what comes by its name. */
  types?: readonly string[];
  several?: boolean;
}

export interface Documents {
  /** What the user chooses; nothing when they cancel. Rejects when the phone can't open its picker. */
  pick(choice?: DocumentChoice): Promise<PickedDocument[]>;
}
