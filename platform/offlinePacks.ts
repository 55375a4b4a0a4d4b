import { OfflineManager, type OfflinePack } from '@maplibre/maplibre-react-native';
import type { OfflinePackHandlers, OfflinePackStore, StoredOfflinePack } from './offlinePacks.types';

const storedPack = (pack: OfflinePack): StoredOfflinePack => ({
  id: pack.id,
  metadata: pack.metadata,
  bounds: pack.bounds,
  async status() {
    const status = await pack.status();
    // The native code returns null for a pack that has been deleted.
    if (!status) throw new Error(`OfflinePack ${pack.id} not found`);
    return status;
  },
  resume: () => pack.resume(),
});

const listeners = ({ onProgress, onError }: OfflinePackHandlers) =>
  [
    (pack: OfflinePack, status: Parameters<typeof onProgress>[1]) => onProgress(storedPack(pack), status),
    (pack: OfflinePack, error: Parameters<typeof onError>[1]) => onError(storedPack(pack), error),
  ] as const;

export const offlinePacks = {
  list: async () => (await OfflineManager.getPacks()).map(storedPack),
  setProgressThrottle: (milliseconds) => OfflineManager.setProgressEventThrottle(milliseconds),
  setTileLimit: (tiles) => OfflineManager.setTileCountLimit(tiles),
  setAmbientCacheSize: (bytes) => OfflineManager.setMaximumAmbientCacheSize(bytes),
  create: async ({ styleURL, ...request }, handlers) =>
    storedPack(await OfflineManager.createPack({ mapStyle: styleURL, ...request }, ...listeners(handlers))),
  observe: (id, handlers) => OfflineManager.addListener(id, ...listeners(handlers)),
  delete: (id) => OfflineManager.deletePack(id),
} satisfies OfflinePackStore;
