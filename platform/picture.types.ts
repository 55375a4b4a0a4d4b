import type { StyleProp, ViewStyle } from 'react-native';

export interface PictureProps {
  /**
   * An address, or a picture that comes with the app. An empty address counts as a failure. Pictures are
   * cached by their address. If the picture behind an address changes, pass a new `cacheKey`.
   */
  source: { uri: string; headers?: Record<string, string>; cacheKey?: string } | number;
  style?: StyleProp<ViewStyle>;
  fit?: 'cover' | 'contain';
  /** How long the picture fades in after it has loaded. */
  fadeMs?: number;
  'aria-label'?: string;
  onLoad?: () => void;
  onError?: () => void;
}
