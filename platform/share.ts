import * as FileSystem from 'expo-file-system/legacy';
import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { Platform, Share as SystemSheet } from 'react-native';
import { textWithLink } from './share.text';
import type { Share } from './share.types';

const COPIES = `${FileSystem.cacheDirectory}shared/`;

// iOS has its own names for file types.
const APPLE_TYPES: Record<string, string | undefined> = {
  'application/gpx+xml': 'com.topografix.gpx',
  'application/json': 'public.json',
  'application/zip': 'public.zip-archive',
  'image/jpeg': 'public.jpeg',
  'image/png': 'public.png',
};

export const share = {
  async text(text) {
    const { title, message, url } = text;
    // Android ignores a separate link, so the text must contain it.
    await SystemSheet.share(
      Platform.OS === 'ios' && url ? { title, message, url } : { title, message: textWithLink(text) },
      { dialogTitle: title, subject: title },
    );
  },
  canShareFiles: () => isAvailableAsync(),
  async file(uri, { type, title, name = uri.slice(uri.lastIndexOf('/') + 1) }) {
    await share.forgetFiles();
    await FileSystem.makeDirectoryAsync(COPIES, { intermediates: true });
    const copy = COPIES + encodeURIComponent(name);
    await FileSystem.copyAsync({ from: uri, to: copy });
    await shareAsync(copy, { mimeType: type, dialogTitle: title, UTI: APPLE_TYPES[type] ?? 'public.data' });
  },
  forgetFiles: () => FileSystem.deleteAsync(COPIES, { idempotent: true }),
} satisfies Share;
