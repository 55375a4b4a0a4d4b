import {
  getPendingResultAsync,
  launchCameraAsync,
  requestCameraPermissionsAsync,
  UIImagePickerPreferredAssetRepresentationMode,
} from 'expo-image-picker';
import { Platform } from 'react-native';
import type { Camera, CameraShot } from './camera.types';
import { dialog } from './dialog';
import { readPicked } from './photos';

/** Android's camera takes either photos or videos, so the user has to choose first. */
async function chooseKinds({ kinds = ['image'] }: CameraShot): Promise<CameraShot['kinds']> {
  if (Platform.OS !== 'android' || kinds.length < 2) return kinds;
  const kind = await dialog.ask('Take a photo or video', undefined, [
    { answer: 'cancel', text: 'Cancel', style: 'cancel' },
    { answer: 'video', text: 'Video' },
    { answer: 'image', text: 'Photo' },
  ]);
  return kind === 'video' || kind === 'image' ? [kind] : undefined;
}

export const camera = {
  requestPermission: async () => (await requestCameraPermissionsAsync()).granted,
  async take(shot) {
    const kinds = await chooseKinds(shot);
    if (!kinds) return null;
    const { quality = 0.85, maxSeconds } = shot;
    const { assets } = await launchCameraAsync({
      mediaTypes: kinds.map((kind) => `${kind}s` as const),
      quality,
      videoMaxDuration: maxSeconds,
      preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
    });
    return assets?.[0] ? readPicked(assets[0]) : null;
  },
  async recoverInterrupted() {
    const result = await getPendingResultAsync();
    const asset = result && 'assets' in result ? result.assets?.[0] : undefined;
    return asset ? readPicked(asset) : null;
  },
} satisfies Camera;
