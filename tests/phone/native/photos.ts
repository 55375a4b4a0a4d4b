import type { Device, LibraryPhoto } from './device';
import { SharedObject } from './expoModule';
import type { Permissions } from './permissions';

/** Plays the phone's photo library. */
export function createPhotos({ photos }: Device, permissions: Permissions) {
  class Asset extends SharedObject {
    constructor(private readonly photo: LibraryPhoto) {
      super();
    }
    getInfo = async () => ({ ...this.photo, mediaType: 'image' });
  }
  class Query extends SharedObject {
    private after = 0;
    private before = Number.POSITIVE_INFINITY;
    private max = Number.POSITIVE_INFINITY;
    within = () => this;
    orderBy = () => this;
    gt(_: string, time: number) {
      this.after = time;
      return this;
    }
    lt(_: string, time: number) {
      this.before = time;
      return this;
    }
    limit(max: number) {
      this.max = max;
      return this;
    }
    exe = async () =>
      photos
        .filter(({ creationTime }) => creationTime > this.after && creationTime < this.before)
        .slice(0, this.max)
        .map((photo) => new Asset(photo));
  }
  return {
    ExpoMediaLibraryNext: {
      getPermissionsAsync: async () => permissions.read('photos'),
      requestPermissionsAsync: async () => permissions.ask('photos'),
      Asset,
      Query,
    },
  };
}
