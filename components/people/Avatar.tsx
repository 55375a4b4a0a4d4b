import type { LucideIcon } from 'lucide-react-native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { WEB_ORIGIN } from '@/lib/api/address';
import { absoluteMediaUrl } from '@/lib/api/media';
import { withOpacity } from '@/lib/ui/colour';
import { Picture } from '@/platform/picture';

const PALETTE = ['#5d7a52', '#14b8a6', '#a78bfa', '#34d399', '#f472b6', '#fb923c', '#818cf8'];
const FADE_MS = 150;

interface Props {
  /** As the service gives it: anything but a safe address counts as none. */
  image: string | null | undefined;
  name: string;
  size?: number;
  /** "#rrggbb", in place of the one that belongs to the name. */
  colour?: string;
  /** Stands in for a missing picture in place of the name's first letter. */
  Icon?: LucideIcon;
  /** What the picture came with: once it has been loaded anew, a lost picture is tried again. */
  record?: object;
}

/** A person or a group: their picture, or a letter in their colour while there is none or it can't be loaded. */
export function Avatar({ image, name, size = 44, Icon, record, ...props }: Props) {
  const [failed, setFailed] = useState<{ uri: string; record?: object } | null>(null);
  // Some pictures come whole, in place of an address.
  const uri = image?.startsWith('data:image/') ? image : absoluteMediaUrl(image, WEB_ORIGIN);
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
  // Over the ring too.
  picture: { position: 'absolute', inset: -1.5 },
  letter: { fontWeight: '800', letterSpacing: 0.5 },
});
