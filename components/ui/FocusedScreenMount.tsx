import { useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';

/** Unmounts a heavy screen's content while another screen is open. The router would keep it mounted. */
export function FocusedScreenMount({ children }: { children: ReactNode }) {
  return useIsFocused() ? children : null;
}
