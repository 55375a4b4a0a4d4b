import { Image, type ImageStyle } from 'expo-image';
import type { StyleProp } from 'react-native';
import type { PictureProps } from './picture.types';

/** A picture from an address, kept on the phone once loaded. */
export function Picture({ source, style, fit = 'cover', fadeMs = 0, ...rest }: PictureProps) {
  return (
    <Image
      source={source.uri ? source : null}
      style={style as StyleProp<ImageStyle>}
      contentFit={fit}
      transition={fadeMs}
      cachePolicy="disk"
      {...rest}
    />
  );
}
