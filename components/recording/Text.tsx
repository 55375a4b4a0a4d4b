import type { ComponentProps } from 'react';
import { TextInput as PlainTextInput } from 'react-native';
import { Text as AppText } from '@/components/ui/Text';
import { fontFace } from '@/lib/ui/theme';

/** How far the phone's font size may enlarge the recorder's texts, so that the figures stay on one screen. */
const FONT_SCALE_LIMIT = 1.5;

export function Text(props: ComponentProps<typeof AppText>) {
  return <AppText maxFontSizeMultiplier={FONT_SCALE_LIMIT} {...props} />;
}

export function TextInput({ style, ...props }: ComponentProps<typeof PlainTextInput>) {
  return (
    <PlainTextInput
      maxFontSizeMultiplier={FONT_SCALE_LIMIT}
      placeholderTextColor="#94a3b8"
      {...props}
      style={[{ fontFamily: fontFace() }, style]}
    />
  );
}
