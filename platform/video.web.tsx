import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { START_POSITION_S, thumbnailTime } from './video.frame';
import type { VideoProps, VideoStatus } from './video.types';

/** Uses the browser's player. It can't send headers, so a protected video is downloaded completely first. */
export function Video(props: VideoProps) {
  const { source, style, fit = 'cover', controls = false, active = true } = props;
  const { uri, headers } = source;
  const authorization = headers?.Authorization;
  const player = useRef<HTMLVideoElement>(null);
  const [address, setAddress] = useState<string>();
  const tell = useEffectEvent((status: VideoStatus) => props.onStatus?.(status));

  useEffect(() => {
    tell('idle');
    if (!uri) return tell('error');
    if (!authorization) return setAddress(uri);
    const controller = new AbortController();
    let copy = '';
    async function load() {
      tell('loading');
      const reply = await fetch(uri, {
        headers: { Authorization: authorization! },
        signal: controller.signal,
      });
      if (!reply.ok) throw new Error(`The video answered ${reply.status}.`);
      copy = URL.createObjectURL(await reply.blob());
      if (controller.signal.aborted) URL.revokeObjectURL(copy);
      else setAddress(copy);
    }
    load().catch(() => {
      if (!controller.signal.aborted) tell('error');
    });
    return () => {
      controller.abort();
      if (copy) URL.revokeObjectURL(copy);
      setAddress(undefined);
    };
  }, [uri, authorization]);

  useEffect(() => {
    if (!active) player.current?.pause();
  }, [active]);

  return (
    <View pointerEvents={controls ? 'auto' : 'none'} style={[styles.box, style]}>
      <video
        ref={player}
        src={address}
        controls={controls}
        muted={!controls}
        playsInline
        preload="auto"
        aria-label={props['aria-label']}
        style={{ position: 'absolute', width: '100%', height: '100%', objectFit: fit }}
        onLoadStart={() => tell('loading')}
        onLoadedMetadata={({ currentTarget }) => {
          currentTarget.currentTime = controls ? START_POSITION_S : thumbnailTime(currentTarget.duration);
        }}
        onCanPlay={() => tell('readyToPlay')}
        onError={() => tell('error')}
      />
    </View>
  );
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' } });
