import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { GradientOverlay } from '@/components/ui/GradientOverlay';
import { Picture } from '@/platform/picture';

/** How much the page's background colour covers the picture, from top to bottom. The sky stays bright. */
const DIMMED = [0.2, 0.1, 0.55, 0.9, 1];

interface Props {
  /** A URL or a bundled image. Without one, the page's background shows. */
  picture?: string | number | null;
  onError?: () => void;
  /** What screen readers say for the picture. */
  label?: string;
  children: ReactNode;
}

/** A page header on top of a picture that fades into the page below. */
export function PictureHeader({ picture, onError, label, children }: Props) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.head, { paddingTop: top + 8 }]}>
      {picture && (
        <>
          <Picture
            source={typeof picture === 'string' ? { uri: picture } : picture}
            fadeMs={180}
            onError={onError}
            aria-label={label}
            style={styles.fill}
          />
          <GradientOverlay stops={DIMMED} />
        </>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: 10, paddingHorizontal: 16, paddingBottom: 16 },
  fill: { position: 'absolute', inset: 0 },
});
