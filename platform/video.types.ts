import type { StyleProp, ViewStyle } from 'react-native';

export type VideoStatus = 'idle' | 'loading' | 'readyToPlay' | 'error';

export interface VideoProps {
  source: { uri: string; headers?: Record<string, string> };
  style?: StyleProp<ViewStyle>;
  fit?: 'cover' | 'contain';
  /** With controls the user plays it, with sound. Without them it is a still picture of its beginning. */
  controls?: boolean;
  /** False pauses it; true never starts it. */
  active?: boolean;
  'aria-label'?: string;
  /** Hears every change, and starts with "idle" for each new source. */
  onStatus?: (status: VideoStatus) => void;
}
