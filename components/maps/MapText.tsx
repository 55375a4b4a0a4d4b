import type { ComponentProps } from 'react';
import { Text } from '@/components/ui/Text';

/** How far the phone's font size may enlarge texts on and over the map, inputs included. */
export const MAP_UI_FONT_SCALE_LIMIT = 1.4;

export function MapText(props: ComponentProps<typeof Text>) {
  return <Text maxFontSizeMultiplier={MAP_UI_FONT_SCALE_LIMIT} {...props} />;
}
