import { Stack } from 'expo-router';

/** The stack of a folder of screens, which draw their own headers. */
export function PlainStack() {
  return <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: '#111111' } }} />;
}
