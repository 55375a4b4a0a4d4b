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
  /** As it was given at the creation. */
  readonly metadata: Record<string, unknown>;
  readonly bounds: PackBounds;
  status(): Promise<OfflinePackStatus>;
  /** Goes on with the download where it stopped. */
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

/** Map areas kept on the phone: style, sprites, glyphs and tiles. The map view reads them from there. */
export interface OfflinePackStore {
  list(): Promise<StoredOfflinePack[]>;
  /** Progress of one pack is reported at most this often. */
  setProgressThrottle(milliseconds: number): void;
  /** No pack downloads more tiles than this. */
  setTileLimit(tiles: number): void;
  /** How much of what the map has drawn outside the packs is kept. */
  setAmbientCacheSize(bytes: number): Promise<void>;
  /** Resolves once the pack is stored; the download goes on and reports to the handlers. */
  create(request: OfflinePackRequest, handlers: OfflinePackHandlers): Promise<StoredOfflinePack>;
  /** Reports a stored pack's download to these handlers, in place of any earlier ones. */
  observe(id: string, handlers: OfflinePackHandlers): Promise<void>;
  /** Rejects when there is no such pack. */
  delete(id: string): Promise<void>;
}
