import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Fade } from '@/components/ui/Fade';
import { Picture } from '@/platform/picture';

/** Bright at the top, where the sky is, and the page's own ground at the bottom. */
const DIMMED = [0.2, 0.1, 0.55, 0.9, 1];

interface Props {
  /** An address, or a picture that comes with the app; without one the page's own ground is seen. */
  picture?: string | number | null;
  onError?: () => void;
  /** Spoken. */
  label?: string;
  children: ReactNode;
}

/** The head of a page on a picture that fades into the page below it. */
export function PictureGround({ picture, onError, label, children }: Props) {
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
          <Fade stops={DIMMED} />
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
