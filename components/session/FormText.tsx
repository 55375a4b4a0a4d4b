import type { ComponentProps } from 'react';
import { ACCESSIBLE_FONT_SCALE_LIMIT, Text } from '@/components/ui/Text';

export function FormText(props: ComponentProps<typeof Text>) {
  return <Text maxFontSizeMultiplier={ACCESSIBLE_FONT_SCALE_LIMIT} {...props} />;
}
