import { useEffect } from 'react';
import { keepPagesOpen } from './pagesRouter';

/**
 * For a page that is sending something which would stop if the page closed. Meanwhile, pages opened from other tabs go
 * on top of this one, and Back leads here again.
 */
export function useKeepPageOpen(isSending: boolean) {
  useEffect(() => (isSending ? keepPagesOpen() : undefined), [isSending]);
}
