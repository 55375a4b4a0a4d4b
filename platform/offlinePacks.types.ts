export type PackBounds = [west: number, south: number, east: number, north: number];

export interface OfflinePackStatus {
  state: 'inactive' | 'active' | 'complete';
  /** 0 to 100. */
  percentage: number;
  /** Bytes downloaded so far. */
  completedResourceSize: number;
}

export interface OfflinePackError {
  /** Names the HTTP status ("HTTP 503") or says that the network failed. */
  message: string;
}

export interface StoredOfflinePack {
  readonly id: string;
  /** As passed to `create`. */
  readonly metadata: Record<string, unknown>;
  readonly bounds: PackBounds;
  status(): Promise<OfflinePackStatus>;
  /** Continues the download where it stopped. */
  resume(): Promise<void>;
}

export interface OfflinePackRequest {
  styleURL: string;
  bounds: PackBounds;
  minZoom: number;
  maxZoom: number;
  metadata: Record<string, unknown>;
}

export interface OfflinePackHandlers {
  onProgress(pack: StoredOfflinePack, status: OfflinePackStatus): void;
  onError(pack: StoredOfflinePack, error: OfflinePackError): void;
}

/** Saved map areas, with their styles, sprites, glyphs and tiles. Maps use these files by themselves. */
export interface OfflinePackStore {
  list(): Promise<StoredOfflinePack[]>;
  /** Sets the shortest time between two progress reports of a pack. */
  setProgressThrottle(milliseconds: number): void;
  /** Sets the largest number of tiles that a pack may have. */
  setTileLimit(tiles: number): void;
  /** Sets how much storage the map may use to cache tiles outside the packs. */
  setAmbientCacheSize(bytes: number): Promise<void>;
  /** Resolves once the pack is stored. Its download continues, and reports to the handlers. */
  create(request: OfflinePackRequest, handlers: OfflinePackHandlers): Promise<StoredOfflinePack>;
  /** Reports a stored pack's download to these handlers, in place of any earlier ones. */
  observe(id: string, handlers: OfflinePackHandlers): Promise<void>;
  /** Rejects when there is no such pack. */
  delete(id: string): Promise<void>;
}
