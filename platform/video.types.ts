import type { StyleProp, ViewStyle } from 'react-native';

export type VideoStatus = 'idle' | 'loading' | 'readyToPlay' | 'error';

export interface VideoProps {
  source: { uri: string; headers?: Record<string, string> };
  style?: StyleProp<ViewStyle>;
  fit?: 'cover' | 'contain';
  /** With controls, the user can play the video with sound. Without them, it is a still picture. */
  controls?: boolean;
  /** False pauses the video. True doesn't start it. */
  active?: boolean;
  'aria-label'?: string;
  /** Called at every change of status. Each new source begins with "idle". */
  onStatus?: (status: VideoStatus) => void;
}
