import type { StyleProp, ViewStyle } from 'react-native';

export interface PictureProps {
  /**
   * An address, or a picture that comes with the app. An empty address is a failure. The phone keeps a picture under its
   * address unless the key tells that another one stands there now.
   */
  source: { uri: string; headers?: Record<string, string>; cacheKey?: string } | number;
  style?: StyleProp<ViewStyle>;
  fit?: 'cover' | 'contain';
  /** Fades in over so many milliseconds once loaded. */
  fadeMs?: number;
  'aria-label'?: string;
  onLoad?: () => void;
  onError?: () => void;
}
