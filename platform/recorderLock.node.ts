import type { RecorderLock } from './recorderLock.types';

let waiting: (() => void)[] = [];

/** Lets a test open the app in another tab first, and close it later. */
export const otherTab = {
  isOpen: false,
  close() {
    otherTab.isOpen = false;
    for (const take of waiting) take();
    waiting = [];
  },
};

export const recorderLock = {
  tryAcquire: async () => !otherTab.isOpen,
  acquire: () => new Promise<void>((resolve) => void waiting.push(resolve)),
} satisfies RecorderLock;
