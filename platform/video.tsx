import { Image } from 'expo-image';
import { useVideoPlayer, type VideoThumbnail, VideoView } from 'expo-video';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { START_POSITION_S, thumbnailTime } from './video.frame';
import type { VideoProps, VideoStatus } from './video.types';

const STILL_WIDTH_PX = 800;

/** Shows a video, which never starts by itself. */
export function Video(props: VideoProps) {
  const { source, style, fit = 'cover', controls = false, active = true } = props;
  const player = useVideoPlayer(source, (made) => {
    made.loop = false;
    made.muted = !controls;
    made.currentTime = START_POSITION_S;
  });
  const [still, setStill] = useState<VideoThumbnail | null>(null);
  const tell = useEffectEvent((status: VideoStatus) => props.onStatus?.(status));

  useEffect(() => {
    let isCurrent = true;
    async function hear(status: VideoStatus) {
      tell(status);
      if (status !== 'readyToPlay' || controls) return;
      const moment = thumbnailTime(player.duration);
      // If this fails, the player's own picture stays visible.
      const [frame] = await player
        .generateThumbnailsAsync(moment, { maxWidth: STILL_WIDTH_PX })
        .catch(() => []);
      if (isCurrent && frame) setStill(frame);
    }
    setStill(null);
    void hear(player.status);
    const subscription = player.addListener('statusChange', ({ status }) => void hear(status));
    return () => {
      isCurrent = false;
      subscription.remove();
    };
  }, [player, controls]);

  useEffect(() => {
    if (!active) player.pause();
  }, [player, active]);

  return (
    <View
      aria-label={props['aria-label']}
      pointerEvents={controls ? 'auto' : 'none'}
      style={[styles.box, style]}
    >
      <VideoView
        player={player}
        contentFit={fit}
        nativeControls={controls}
        fullscreenOptions={{ enable: controls }}
        surfaceType="textureView"
        useExoShutter={false}
        style={StyleSheet.absoluteFill}
      />
      {still && !controls && <Image source={still} contentFit={fit} style={StyleSheet.absoluteFill} />}
    </View>
  );
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' } });
