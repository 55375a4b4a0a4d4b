import type { ComponentProps } from 'react';
import { Text } from '@/components/ui/Text';

/** How much the phone's font size setting may enlarge text on the map screen, including text fields. */
export const MAP_UI_FONT_SCALE_LIMIT = 1.4;

export function MapText(props: ComponentProps<typeof Text>) {
  return <Text maxFontSizeMultiplier={MAP_UI_FONT_SCALE_LIMIT} {...props} />;
}
