import { useEffect } from 'react';
import { keepPages } from './pagesRouter';

/**
 * For a page that sends something which ends with it: whoever has gone on to another tab can open other pages meanwhile,
 * and Back leads here again.
 */
export function useStayOpen(isSending: boolean) {
  useEffect(() => (isSending ? keepPages() : undefined), [isSending]);
}
