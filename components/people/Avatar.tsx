import type { LucideIcon } from 'lucide-react-native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { WEB_BASE_URL } from '@/lib/api/address';
import { absoluteMediaUrl } from '@/lib/api/media';
import { withOpacity } from '@/lib/ui/colour';
import { Picture } from '@/platform/picture';

const PALETTE = ['#5d7a52', '#14b8a6', '#a78bfa', '#34d399', '#f472b6', '#fb923c', '#818cf8'];
const FADE_MS = 150;

interface Props {
  /** The address as the service sends it. Anything but a safe address counts as no picture. */
  image: string | null | undefined;
  name: string;
  size?: number;
  /** In the form "#rrggbb". Replaces the colour that depends on the name. */
  colour?: string;
  /** Shown instead of the name's first letter if there is no picture. */
  Icon?: LucideIcon;
  /** The record that contains the picture. A reloaded record gives a failed picture another try. */
  record?: object;
}

/** The picture of a person or group. Without one, or if it can't be loaded, a coloured letter. */
export function Avatar({ image, name, size = 44, Icon, record, ...props }: Props) {
  const [failed, setFailed] = useState<{ uri: string; record?: object } | null>(null);
  // Some pictures arrive as data URLs.
  const uri = image?.startsWith('data:image/') ? image : absoluteMediaUrl(image, WEB_BASE_URL);
  const hasFailed = uri === failed?.uri && record === failed?.record;
  const letter = (Array.from(name.trim())[0] ?? 'W').toUpperCase();
  const colour = props.colour ?? PALETTE[letter.charCodeAt(0) % PALETTE.length]!;
  const circle = { width: size, height: size, borderRadius: size / 2 };
  const tint = { backgroundColor: withOpacity(colour, 0.19), borderColor: withOpacity(colour, 0.38) };
  return (
    <View aria-hidden style={[styles.circle, circle, tint]}>
      {Icon ? (
        <Icon size={size * 0.5} color={colour} />
      ) : (
        <Text maxFontSizeMultiplier={1} style={[styles.letter, { color: colour, fontSize: size * 0.4 }]}>
          {letter}
        </Text>
      )}
      {uri && !hasFailed && (
        <Picture
          source={{ uri }}
          fadeMs={FADE_MS}
          style={styles.picture}
          onError={() => setFailed({ uri, record })}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  circle: { overflow: 'hidden', alignItems: 'center', justifyContent: 'center', borderWidth: 1.5 },
  // Covers the ring too.
  picture: { position: 'absolute', inset: -1.5 },
  letter: { fontWeight: '800', letterSpacing: 0.5 },
});
