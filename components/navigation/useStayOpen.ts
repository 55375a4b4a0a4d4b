import { useEffect } from 'react';
import { keepPages } from './pagesRouter';

/**
 * For a page that is sending something which would stop if the page closed. Meanwhile, pages opened from other tabs go
 * on top of this one, and Back leads here again.
 */
export function useStayOpen(isSending: boolean) {
  useEffect(() => (isSending ? keepPages() : undefined), [isSending]);
}
