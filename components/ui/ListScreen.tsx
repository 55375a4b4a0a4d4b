import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Listed } from '@/lib/ui/edits';
import { CHARCOAL } from '@/lib/ui/theme';
import { PagedList, type PagedListProps } from './PagedList';

interface Props<Item extends Listed> extends PagedListProps<Item> {
  /** Stays in place above the list. */
  header: ReactNode;
}

/** A page of one list. */
export const ListScreen = <Item extends Listed>({ header, ...list }: Props<Item>) => (
  <View style={styles.screen}>
    {header}
    <PagedList {...list} />
  </View>
);

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: CHARCOAL } });
