const listeners = new Set<() => void>();

/** The upload buttons of several screens call this; the tab layout answers by opening the upload screen. */
export function openUploadSheet() {
  for (const listener of listeners) listener();
}

export function subscribeUploadSheet(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
