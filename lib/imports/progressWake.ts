const listeners = new Set<() => void>();

/** For a screen that has just started an import: its progress shows at once. */
export function wakeImportProgress() {
  for (const listener of listeners) listener();
}

export function subscribeImportProgressWake(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
