import type { LucideIcon } from 'lucide-react-native';
import ImageOff from 'lucide-react-native/icons/image-off';
import Play from 'lucide-react-native/icons/play';
import VideoOff from 'lucide-react-native/icons/video-off';
import { useEffect, useReducer, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { MediaBadge } from '@/components/media/MediaBadge';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { activityMediaKind } from '@/lib/activities/media';
import { WEB_BASE_URL } from '@/lib/api/address';
import { onConnectionRestored } from '@/lib/api/connection';
import { authenticatedMediaSource, localDeviceMediaSource, type MediaSource } from '@/lib/api/media';
import { useSession } from '@/lib/session/useSession';
import { CHARCOAL, colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';
import { useIsFocused } from '@/platform/screenFocus';
import { Video } from '@/platform/video';
import type { VideoStatus } from '@/platform/video.types';

interface Props {
  /** An address on the service or, with `local`, a file on the phone. */
  url: string;
  /** The type in its record. Without one, the address decides. */
  mediaType?: string | null;
  local?: boolean;
  /** The style of the surrounding box. */
  style?: StyleProp<ViewStyle>;
  contentFit?: 'cover' | 'contain';
  /** Lets the user play a video, with sound. Without controls, it is a still picture of its beginning. */
  controls?: boolean;
  /** False pauses a video. */
  active?: boolean;
  accessibilityLabel?: string;
  /** Shows a spinner while a photo loads. */
  showsSpinner?: boolean;
  onError?: () => void;
}

/**
 * A photo or a video from the service or the phone. While its screen is out of sight, it is only an empty
 * box, which saves memory.
 */
export function ActivityMediaView({ url, mediaType, local = false, ...props }: Props) {
  const session = useSession();
  const isFocused = useIsFocused();
  if (!isFocused || (session === undefined && !local)) return <View style={[styles.box, props.style]} />;
  const source = local
    ? localDeviceMediaSource(url)
    : authenticatedMediaSource(url, session?.token, WEB_BASE_URL);
  if (activityMediaKind(url, mediaType) === 'video') {
    // The key gives each source its own state.
    return <ActivityVideoView key={source.uri} source={source} {...props} />;
  }
  return <PhotoBox key={source.uri} source={source} {...props} />;
}

type BoxProps = Omit<Props, 'url' | 'mediaType' | 'local'> & { source: MediaSource };

function PhotoBox({
  source,
  style,
  contentFit,
  accessibilityLabel,
  showsSpinner = false,
  onError,
}: BoxProps) {
  const [state, setState] = useState<'loading' | 'loaded' | 'failed'>('loading');
  useEffect(
    () => (state === 'failed' ? onConnectionRestored(() => setState('loading')) : undefined),
    [state],
  );
  return (
    <View style={[styles.box, style]}>
      {state === 'failed' ? (
        <Unavailable Icon={ImageOff} text="Photo unavailable" />
      ) : (
        <Picture
          source={source}
          style={StyleSheet.absoluteFill}
          fit={contentFit}
          aria-label={accessibilityLabel}
          onLoad={() => setState('loaded')}
          onError={() => {
            setState('failed');
            onError?.();
          }}
        />
      )}
      {showsSpinner && state === 'loading' && (
        <View pointerEvents="none" style={styles.middle}>
          <Spinner isIcon colour={colours.leaf} />
        </View>
      )}
    </View>
  );
}

function ActivityVideoView(props: BoxProps) {
  const { source, style, contentFit = 'cover', controls = false, active = true, onError } = props;
  const [status, setStatus] = useState<VideoStatus>('idle');
  const [hasFailed, setFailed] = useState(false);
  const [attempt, tryAgain] = useReducer((count: number) => count + 1, 0);
  useEffect(() => (status === 'error' ? onConnectionRestored(tryAgain) : undefined), [status]);

  function hear(next: VideoStatus) {
    setStatus(next);
    if (next !== 'error' || hasFailed) return;
    setFailed(true);
    onError?.();
  }

  return (
    <View style={[styles.box, style]}>
      <Video
        key={attempt}
        source={source}
        fit={contentFit}
        controls={controls}
        active={active}
        aria-label={props.accessibilityLabel}
        onStatus={hear}
        style={StyleSheet.absoluteFill}
      />
      {status !== 'readyToPlay' && (
        <View pointerEvents="none" style={[styles.middle, styles.opaque]}>
          {status === 'error' ? (
            <Unavailable Icon={VideoOff} text="Video unavailable" />
          ) : (
            <Spinner isIcon colour={colours.soft} />
          )}
        </View>
      )}
      {!controls && status === 'readyToPlay' && <MediaBadge isFilled Icon={Play} />}
    </View>
  );
}

/** A narrower box shows only the icon. */
const MIN_TEXT_WIDTH = 110;

function Unavailable({ Icon, text }: { Icon: LucideIcon; text: string }) {
  const [width, setWidth] = useState(0);
  return (
    <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)} style={styles.middle}>
      <Icon size={22} color={colours.muted} />
      {width >= MIN_TEXT_WIDTH && <Text style={styles.unavailable}>{text}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden', backgroundColor: CHARCOAL },
  middle: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center', gap: 6 },
  opaque: { backgroundColor: CHARCOAL },
  unavailable: { color: colours.muted, fontSize: 13, textAlign: 'center' },
});
