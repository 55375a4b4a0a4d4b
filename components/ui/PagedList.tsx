import { type ComponentProps, type ReactElement, useEffect, useRef } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { apiErrorMessage } from '@/lib/api/client';
import type { ListItem } from '@/lib/ui/edits';
import type { Pages } from '@/lib/ui/pages';
import { colours } from '@/lib/ui/theme';
import { usePages } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { RefreshControl } from '@/platform/refreshControl';
import { EmptyState, type EmptyStateProps } from './EmptyState';
import { LoadFailureState } from './LoadFailureState';
import { Spinner } from './Spinner';
import { Text } from './Text';
import { useScrollToRow } from './useScrollToRow';

type FailurePanel = ComponentProps<typeof LoadFailureState>;

export interface PagedListProps<Item extends ListItem> {
  pages: Pages<Item>;
  row: (item: Item, index: number) => ReactElement;
  /** Shown above the rows, and scrolls with them. */
  top?: ReactElement | null;
  /** Picks the records to show, such as the matches of a search. */
  select?: (items: Item[]) => Item[];
  /** The section that a record belongs to. A heading is shown wherever it changes. */
  section?: (item: Item) => string;
  /** Shown when there are no records. */
  empty: EmptyStateProps | ReactElement;
  /** What screen readers say while the next page is loading. */
  loadingMore?: string;
  /** Shown below the last row while there are more pages. */
  hint?: string;
  /** Shown while `select` has found nothing yet, and more pages are being loaded. */
  searchingText?: string;
  /** The message for errors without one of their own, or everything that the failure panel shows. */
  failure: string | ((error: unknown, isEmpty: boolean) => FailurePanel);
  /** A row to scroll to, once for each key. */
  target?: { id: string; key?: string } | null;
  /** Called when the user pulls to refresh, to reload other data that `top` shows. */
  onRefresh?: () => void;
  /** For rows as tall as half a screen, with pictures: renders one at a time, and keeps fewer off screen. */
  hasTallRows?: boolean;
  style?: StyleProp<ViewStyle>;
}

const FOR_TALL_ROWS = {
  initialNumToRender: 3,
  maxToRenderPerBatch: 1,
  updateCellsBatchingPeriod: 20,
  windowSize: 5,
};

/** A list from the service, with pull to refresh and further pages. It also shows if it is empty or fails. */
export function PagedList<Item extends ListItem>({
  pages,
  row,
  top,
  select,
  section,
  empty,
  loadingMore,
  hint,
  searchingText,
  failure,
  target,
  onRefresh,
  hasTallRows,
  style,
}: PagedListProps<Item>) {
  const { items, nextPage, running, failed, isOutdated } = usePages(pages);
  const shown = items && (select ? select(items) : items);
  const isEmpty = !shown?.length;
  const targetIndex = target && shown ? shown.findIndex(({ id }) => String(id) === target.id) : -1;
  const atTarget = useScrollToRow<Item>(targetIndex, { key: target?.key, viewPosition: 0.05 });
  useFurtherPages(pages.loadMore, nextPage, shown?.length);

  // A page that couldn't be added is reported below the rows, any other failure above them.
  const failsAtEnd = failed?.kind === 'more' && !isEmpty;
  const panel = failed && (
    <LoadFailureState
      compact={!isEmpty}
      {...(typeof failure === 'string'
        ? { message: apiErrorMessage(failed.error, failure) }
        : failure(failed.error, isEmpty))}
      onRetry={() => pages.run(failed.kind === 'more' ? 'more' : 'pull')}
    />
  );

  /** The heading above a row, if a section begins there. */
  function headingAt(index: number) {
    const heading = section?.(shown![index]!);
    const isFirst = index === 0 || section?.(shown![index - 1]!) !== heading;
    return isFirst ? heading : undefined;
  }

  function withoutRows() {
    if (failed) return null;
    if (!shown) return <Spinner fills />;
    // Further pages, or a newer answer, may still bring some.
    if (nextPage !== null || isOutdated)
      return <Spinner fills label={searchingText} showsLabel={!!searchingText} />;
    return 'Icon' in empty ? <EmptyState {...empty} /> : empty;
  }

  function belowRows() {
    if (failsAtEnd) return panel;
    if (isEmpty) return null;
    if (running === 'more') return <Spinner label={loadingMore} />;
    return hint && nextPage ? <Text style={styles.hint}>{hint}</Text> : null;
  }

  return (
    <FlatList
      {...atTarget}
      {...(hasTallRows && FOR_TALL_ROWS)}
      data={shown ?? []}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item, index }) => {
        const heading = headingAt(index);
        return (
          <>
            {heading && (
              <Text role="heading" style={styles.section}>
                {heading}
              </Text>
            )}
            {row(item, index)}
          </>
        );
      }}
      refreshControl={
        <RefreshControl
          refreshing={running === 'pull'}
          onRefresh={() => {
            onRefresh?.();
            void pages.run('pull');
          }}
          tintColor={colours.leaf}
        />
      }
      onEndReached={pages.loadMore}
      onEndReachedThreshold={0.6}
      // New rows at the top don't move the rows that the user is reading.
      maintainVisibleContentPosition={{ minIndexForVisible: 0 }}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.list, style]}
      ListHeaderComponentStyle={failed && (top ? styles.below : isEmpty && styles.middle)}
      ListHeaderComponent={
        <>
          {top}
          {!failsAtEnd && panel}
        </>
      }
      ListEmptyComponent={withoutRows()}
      ListFooterComponent={belowRows()}
    />
  );
}

/** Loads another page if the last one added no row. The list won't ask for it until its height changes. */
function useFurtherPages(more: () => void, nextPage: number | null, count: number | undefined) {
  const before = useRef(0);
  useEffect(() => {
    if (nextPage && (count === 0 || count === before.current)) more();
    before.current = count ?? 0;
  }, [more, nextPage, count]);
}

const styles = StyleSheet.create({
  middle: { flexGrow: 1, justifyContent: 'center' },
  below: { gap: 14 },
  list: { flexGrow: 1, gap: 8, padding: 16 },
  hint: { padding: 12, color: colours.muted, fontSize: 13, textAlign: 'center' },
  section: { marginTop: 8, marginBottom: 8, color: colours.muted, fontSize: 13, fontWeight: '700' },
});
