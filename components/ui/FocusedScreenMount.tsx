import { useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';

/** Tabs stay mounted when left. This drops a heavy screen's content meanwhile and builds it afresh on return. */
export function FocusedScreenMount({ children }: { children: ReactNode }) {
  return useIsFocused() ? children : null;
}
