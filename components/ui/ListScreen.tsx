import type { ReactNode } from 'react';
import type { ListItem } from '@/lib/ui/edits';
import { PagedList, type PagedListProps } from './PagedList';

interface Props<Item extends ListItem> extends PagedListProps<Item> {
  /** Stays in place above the list. */
  header: ReactNode;
}

/** A screen that consists of a header and one list. */
export const ListScreen = <Item extends ListItem>({ header, ...list }: Props<Item>) => (
  <>
    {header}
    <PagedList {...list} />
  </>
);
