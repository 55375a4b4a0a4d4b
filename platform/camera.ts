import {
  getPendingResultAsync,
  launchCameraAsync,
  requestCameraPermissionsAsync,
  UIImagePickerPreferredAssetRepresentationMode,
} from 'expo-image-picker';
import type { Camera } from './camera.types';
import { readPicked } from './photos';

export const camera = {
  requestPermission: async () => (await requestCameraPermissionsAsync()).granted,
  async take({ kinds = ['image'], quality = 0.85, mostSeconds }) {
    const { assets } = await launchCameraAsync({
      mediaTypes: kinds.map((kind) => `${kind}s` as const),
      quality,
      videoMaxDuration: mostSeconds,
      preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
    });
    return assets?.[0] ? readPicked(assets[0]) : null;
  },
  async interrupted() {
    const result = await getPendingResultAsync();
    const asset = result && 'assets' in result ? result.assets?.[0] : undefined;
    return asset ? readPicked(asset) : null;
  },
} satisfies Camera;
