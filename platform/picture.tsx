import { Image, type ImageStyle } from 'expo-image';
import { useEffect, useEffectEvent } from 'react';
import type { StyleProp } from 'react-native';
import type { PictureProps } from './picture.types';

const isRemote = (address: string) => /^https?:/i.test(address);

/** Shows a picture. Pictures from the network are cached on the phone, but local files aren't. */
export function Picture(props: PictureProps) {
  const { source, style, fit = 'cover', fadeMs = 0, onError, onLoad } = props;
  const isEmpty = typeof source !== 'number' && !source.uri;
  const fail = useEffectEvent(() => onError?.());
  useEffect(() => {
    if (isEmpty) fail();
  }, [isEmpty]);
  return (
    <Image
      source={isEmpty ? null : source}
      style={style as StyleProp<ImageStyle>}
      contentFit={fit}
      transition={fadeMs}
      cachePolicy={typeof source !== 'number' && isRemote(source.uri) ? 'memory-disk' : 'none'}
      onLoad={onLoad}
      onError={onError}
      accessibilityLabel={props['aria-label']}
    />
  );
}
