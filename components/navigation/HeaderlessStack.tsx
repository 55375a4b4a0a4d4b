import { Stack } from 'expo-router';
import type { ComponentProps } from 'react';
import { CHARCOAL } from '@/lib/ui/theme';

type Props = Pick<ComponentProps<typeof Stack>, 'screenLayout'>;

/** The stack of a folder's screens, which draw their own headers. */
export function HeaderlessStack({ screenLayout }: Props) {
  return (
    <Stack
      screenLayout={screenLayout}
      screenOptions={{ headerShown: false, contentStyle: { backgroundColor: CHARCOAL } }}
    />
  );
}
