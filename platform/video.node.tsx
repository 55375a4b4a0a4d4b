import type { VideoProps } from './video.types';

/** The video on screen as a test wants it: its properties to tell a status with. */
export const shownVideo = { props: null as VideoProps | null };

export function Video(props: VideoProps) {
  shownVideo.props = props;
  return null;
}
