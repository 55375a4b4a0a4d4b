import { Stack } from 'expo-router';
import { CHARCOAL } from '@/lib/ui/theme';

/** The stack of a folder's screens, which draw their own headers. */
export function PlainStack() {
  return <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: CHARCOAL } }} />;
}
