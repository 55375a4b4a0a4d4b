import { Image, type ImageStyle } from 'expo-image';
import { useEffect, useEffectEvent, useState } from 'react';
import type { StyleProp } from 'react-native';
import { isAppFile, readFile } from './files.web';
import type { PictureProps } from './picture.types';

type Remote = Exclude<PictureProps['source'], number>;

const MAX_KEPT = 150;

/**
 * Whether the browser can load the picture by itself. It can't send headers, which protected pictures need,
 * or read the app's own files.
 */
const canLoadByItself = ({ uri, headers }: Remote) => headers === undefined && !isAppFile(uri);

/** Blob URLs of pictures that the browser can't load by itself. The key contains address and headers. */
const kept = new Map<string, Promise<string>>();

async function fetchPicture({ uri, headers }: Remote): Promise<string> {
  if (isAppFile(uri)) return URL.createObjectURL(await readFile(uri));
  const reply = await fetch(uri, { headers });
  if (!reply.ok) throw new Error(`The picture could not be loaded: ${reply.status}`);
  return URL.createObjectURL(await reply.blob());
}

/** Loads each picture once. Expo Image would load it again at every render, and hide it meanwhile. */
function loadOnce(source: Remote): Promise<string> {
  const key = JSON.stringify([source.cacheKey ?? source.uri, source.headers]);
  const loading = kept.get(key) ?? fetchPicture(source);
  // Moves the picture to the end. The first one is then the least recently used.
  kept.delete(key);
  kept.set(key, loading);
  loading.catch(() => kept.delete(key));
  const [[oldest, picture] = []] = kept.size > MAX_KEPT ? kept : [];
  if (oldest !== undefined) {
    kept.delete(oldest);
    void picture?.then(URL.revokeObjectURL, () => {});
  }
  return loading;
}

/** The address that the browser can show. Null while the picture loads, empty if there is none. */
function useShownAddress(source: PictureProps['source']): string | number | null {
  const isProtected = typeof source !== 'number' && source.uri !== '' && !canLoadByItself(source);
  const name = isProtected ? JSON.stringify(source) : '';
  const [shown, setShown] = useState({ name: '', uri: '' });
  useEffect(() => {
    if (!name) return;
    let isWanted = true;
    const show = (uri: string) => {
      if (isWanted) setShown({ name, uri });
    };
    loadOnce(JSON.parse(name)).then(show, () => show(''));
    return () => {
      isWanted = false;
    };
  }, [name]);
  if (isProtected) return shown.name === name ? shown.uri : null;
  return typeof source === 'number' ? source : source.uri;
}

export function Picture(props: PictureProps) {
  const { source, style, fit = 'cover', fadeMs = 0, 'aria-label': label = '', onError, onLoad } = props;
  const address = useShownAddress(source);
  const isEmpty = address === '';
  const fail = useEffectEvent(() => onError?.());
  useEffect(() => {
    if (isEmpty) fail();
  }, [isEmpty]);
  return (
    <Image
      source={address === null || isEmpty ? null : address}
      style={style as StyleProp<ImageStyle>}
      contentFit={fit}
      transition={fadeMs}
      // Without a label, screen readers would read out the address.
      accessibilityLabel={label}
      onLoad={onLoad}
      onError={onError}
    />
  );
}
