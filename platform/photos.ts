import { launchImageLibraryAsync } from 'expo-image-picker';
import type { Photos } from './photos.types';

const QUALITY = 0.85;

export const photos = {
  async pick(most) {
    const { assets } = await launchImageLibraryAsync({
      mediaTypes: ['images'],
      allowsMultipleSelection: true,
      selectionLimit: most,
      quality: QUALITY,
    });
    return (assets ?? []).map(({ uri, fileSize }) => ({ uri, size: fileSize }));
  },
  async takenBetween(fromMs, toMs, most) {
    // Browsers have no such library: the module can't even be loaded there.
    const { AssetField, getPermissionsAsync, MediaType, Query } = await import('expo-media-library');
    if (!(await getPermissionsAsync(false, ['photo'])).granted) return [];
    const found = await new Query()
      .eq(AssetField.MEDIA_TYPE, MediaType.IMAGE)
      .gt(AssetField.CREATION_TIME, fromMs)
      .lt(AssetField.CREATION_TIME, toMs)
      .orderBy({ key: AssetField.CREATION_TIME, ascending: true })
      .limit(most)
      .exe();
    return Promise.all(found.map((photo) => photo.getUri()));
  },
} satisfies Photos;
