import {
  type ImagePickerAsset,
  launchImageLibraryAsync,
  UIImagePickerPreferredAssetRepresentationMode,
} from 'expo-image-picker';
import { Platform } from 'react-native';
import { IS_PUBLIC_ANDROID_STORE_BUILD } from './build';
import type { LibraryPhoto, MediaKind, Photos, PickedPhoto } from './photos.types';

const GRANULAR = { image: 'photo', video: 'video' } as const;
const PICTURES: readonly MediaKind[] = ['image'];

// Loaded on first use, because the app rarely searches the library.
const library = () => import('expo-media-library');

/** Android converts picked pictures to PNG or JPEG, but reports the original's name, type and size. */
function ofCopy({ uri, name, ...picked }: PickedPhoto): PickedPhoto {
  const ending = uri.endsWith('.png') ? 'png' : 'jpeg';
  return {
    ...picked,
    uri,
    name: name?.replace(/(\.\w+)?$/, `.${ending}`),
    type: `image/${ending}`,
    size: undefined,
  };
}

export function readPicked({ uri, type, assetId, fileName, mimeType, fileSize }: ImagePickerAsset) {
  const picked: PickedPhoto = {
    uri,
    kind: type === 'video' || mimeType?.startsWith('video/') ? 'video' : 'image',
    id: assetId ?? undefined,
    name: fileName ?? undefined,
    type: mimeType,
    size: fileSize,
  };
  return Platform.OS === 'android' && picked.kind === 'image' ? ofCopy(picked) : picked;
}

export const photos = {
  async pick({ kinds = PICTURES, max = 1, quality = 0.85, square = false }) {
    const { assets } = await launchImageLibraryAsync({
      mediaTypes: kinds.map((kind) => `${kind}s` as const),
      allowsMultipleSelection: max > 1,
      selectionLimit: max,
      quality,
      allowsEditing: square,
      aspect: square ? [1, 1] : undefined,
      // Converts pictures to a format that other phones and browsers can show.
      preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
    });
    return (assets ?? []).map(readPicked);
  },
  hasLibrary: !IS_PUBLIC_ANDROID_STORE_BUILD,
  permission: async (kinds = PICTURES) =>
    (
      await (
        await library()
      ).getPermissionsAsync(
        false,
        kinds.map((kind) => GRANULAR[kind]),
      )
    ).granted,
  requestPermission: async (kinds = PICTURES) =>
    (
      await (
        await library()
      ).requestPermissionsAsync(
        false,
        kinds.map((kind) => GRANULAR[kind]),
      )
    ).granted,
  async takenBetween({ from, to, max, kinds = PICTURES }) {
    if (!photos.hasLibrary || !(await photos.permission(kinds))) return [];
    const { AssetField, MediaType, Query } = await library();
    const types = { image: MediaType.IMAGE, video: MediaType.VIDEO };
    const found = await new Query()
      .within(
        AssetField.MEDIA_TYPE,
        kinds.map((kind) => types[kind]),
      )
      .gt(AssetField.CREATION_TIME, from)
      .lt(AssetField.CREATION_TIME, to)
      .orderBy({ key: AssetField.CREATION_TIME, ascending: true })
      .limit(max)
      .exe();
    return Promise.all(
      found.map(async (asset): Promise<LibraryPhoto> => {
        const { id, uri, filename, mediaType, creationTime } = await asset.getInfo();
        const kind = mediaType === MediaType.VIDEO ? 'video' : 'image';
        return { id, uri, name: filename, kind, creationTime };
      }),
    );
  },
  async keep(uri) {
    const { Asset, requestPermissionsAsync } = await library();
    const add = () => Asset.create(uri);
    // Newer versions of Android need no permission for this, but Android 10 does.
    await add().catch(() => requestPermissionsAsync(true).then(add));
  },
} satisfies Photos;
