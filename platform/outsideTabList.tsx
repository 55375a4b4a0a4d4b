import type { ReactNode } from 'react';

/** For a button in the tab bar that isn't a tab. */
export const OutsideTabList = ({ children }: { children: ReactNode }) => children;
