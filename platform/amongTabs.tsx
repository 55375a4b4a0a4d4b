import type { ReactNode } from 'react';

/** A button among the tabs of a bar. */
export const AmongTabs = ({ children }: { children: ReactNode }) => children;
