import type { VideoProps } from './video.types';

/** The video on screen. A test can call its `onStatus`. */
export const shownVideo = { props: null as VideoProps | null };

export function Video(props: VideoProps) {
  shownVideo.props = props;
  return null;
}
