export interface DatabaseFiles {
  /** Renames a damaged database, which must be closed. Replaces one that was set aside earlier. */
  setAside(name: string): Promise<void>;
  removeSetAside(name: string): Promise<void>;
}
