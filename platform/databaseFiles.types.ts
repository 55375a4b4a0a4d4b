export interface DatabaseFiles {
  /** Takes a closed database that can't be read out of the way, in place of one that was there before. */
  setAside(name: string): Promise<void>;
  removeSetAside(name: string): Promise<void>;
}
