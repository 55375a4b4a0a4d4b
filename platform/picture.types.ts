import type { StyleProp, ViewStyle } from 'react-native';

export interface PictureProps {
  /** Nothing is loaded while the address is empty. */
  source: { uri: string; headers?: Record<string, string> };
  style?: StyleProp<ViewStyle>;
  fit?: 'cover' | 'contain';
  /** Fades in over so many milliseconds once loaded. */
  fadeMs?: number;
  accessibilityLabel?: string;
  onLoad?: () => void;
  onError?: () => void;
}
