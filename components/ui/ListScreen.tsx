import type { ReactNode } from 'react';
import type { Listed } from '@/lib/ui/edits';
import { PagedList, type PagedListProps } from './PagedList';

interface Props<Item extends Listed> extends PagedListProps<Item> {
  /** Stays in place above the list. */
  header: ReactNode;
}

/** A screen that consists of a header and one list. */
export const ListScreen = <Item extends Listed>({ header, ...list }: Props<Item>) => (
  <>
    {header}
    <PagedList {...list} />
  </>
);
