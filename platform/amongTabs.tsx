import type { ReactNode } from 'react';

/** For a button in the tab bar that isn't a tab. */
export const AmongTabs = ({ children }: { children: ReactNode }) => children;
