import type { ComponentProps } from 'react';
import { Text as PlainText, Platform, StyleSheet, type TextStyle } from 'react-native';
import { fontFace } from '@/lib/ui/theme';

/** How far the phone's font size may enlarge the texts of forms. */
export const ACCESSIBLE_FONT_SCALE_LIMIT = 1.8;

// A browser would embolden a face that is bold already. Outfit has no italics, so it may still slant.
const TRUE_WEIGHT = Platform.OS === 'web' ? ({ fontSynthesis: 'style' } as TextStyle) : null;

/** The platform's text in the app's typeface: a style only says how heavy a text is. */
export function Text({ style, ...props }: ComponentProps<typeof PlainText>) {
  const { fontFamily, fontWeight } = StyleSheet.flatten(style) ?? {};
  return (
    <PlainText {...props} style={[style, TRUE_WEIGHT, { fontFamily: fontFamily ?? fontFace(fontWeight) }]} />
  );
}
