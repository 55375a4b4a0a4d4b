import { type ComponentProps, type ReactElement, useEffect, useRef } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { apiErrorMessage } from '@/lib/api/client';
import type { Listed } from '@/lib/ui/edits';
import type { Pages } from '@/lib/ui/pages';
import { colours } from '@/lib/ui/theme';
import { usePages } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { RefreshControl } from '@/platform/refreshControl';
import { EmptyState, type EmptyStateProps } from './EmptyState';
import { LoadFailureState } from './LoadFailureState';
import { Spinner } from './Spinner';
import { Text } from './Text';
import { useTargetRow } from './useTargetRow';

type FailurePanel = ComponentProps<typeof LoadFailureState>;

export interface PagedListProps<Item extends Listed> {
  pages: Pages<Item>;
  row: (item: Item, index: number) => ReactElement;
  /** Scrolls with the rows, above them. */
  top?: ReactElement | null;
  /** A part of the list, such as one section or the matches of a search. */
  select?: (items: Item[]) => Item[];
  /** The heading of a row's section; it stands where it differs from the row before. */
  section?: (item: Item) => string;
  /** What stands there when there is nothing. */
  empty: EmptyStateProps | ReactElement;
  /** Spoken while a further page is on its way. */
  loadingMore?: string;
  /** Said under the last row while there are further pages. */
  hint?: string;
  /** Said while further pages are searched for a first row of the selection. */
  looking?: string;
  /** Said of a failure that has no words of its own, or the whole panel. */
  failure: string | ((error: unknown, isEmpty: boolean) => FailurePanel);
  /** A row to bring into view, once for each key. */
  target?: { id: string; key?: string } | null;
  /** What the top shows besides asks again too. */
  onRefresh?: () => void;
  /** Rows of half a screen, with pictures: one at a time, and none kept far out of sight. */
  hasTallRows?: boolean;
  style?: StyleProp<ViewStyle>;
}

const FOR_TALL_ROWS = {
  initialNumToRender: 3,
  maxToRenderPerBatch: 1,
  updateCellsBatchingPeriod: 20,
  windowSize: 5,
};

/** One list of the service: rows, pull to refresh, further pages, and what stands there when there are none. */
export function PagedList<Item extends Listed>({
  pages,
  row,
  top,
  select,
  section,
  empty,
  loadingMore,
  hint,
  looking,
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
  const atTarget = useTargetRow<Item>(targetIndex, { key: target?.key, viewPosition: 0.05 });
  useFurtherPages(pages.more, nextPage, shown?.length);

  const isAtEnd = failed?.asking === 'more' && !isEmpty;
  const panel = failed && (
    <LoadFailureState
      compact={!isEmpty}
      {...(typeof failure === 'string'
        ? { message: apiErrorMessage(failed.error, failure) }
        : failure(failed.error, isEmpty))}
      onRetry={() => pages.run(failed.asking === 'more' ? 'more' : 'pull')}
    />
  );
  const isLooking = !shown || (isEmpty && (nextPage !== null || isOutdated));
  return (
    <FlatList
      {...atTarget}
      {...(hasTallRows && FOR_TALL_ROWS)}
      data={shown ?? []}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item, index }) => {
        const heading = section?.(item);
        const isFirst = heading && (index === 0 || section?.(shown![index - 1]!) !== heading);
        return (
          <>
            {isFirst && (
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
      onEndReached={pages.more}
      onEndReachedThreshold={0.6}
      // New rows above don't move what is being read.
      maintainVisibleContentPosition={{ minIndexForVisible: 0 }}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.list, style]}
      ListHeaderComponentStyle={failed && (top ? styles.below : isEmpty && styles.middle)}
      ListHeaderComponent={
        <>
          {top}
          {!isAtEnd && panel}
        </>
      }
      ListEmptyComponent={
        failed ? null : isLooking ? (
          <Spinner fills label={shown && looking} showsLabel={!!(shown && looking)} />
        ) : 'Icon' in empty ? (
          <EmptyState {...empty} />
        ) : (
          empty
        )
      }
      ListFooterComponent={
        isAtEnd ? (
          panel
        ) : isEmpty ? null : running === 'more' ? (
          <Spinner label={loadingMore} />
        ) : hint && nextPage ? (
          <Text style={styles.hint}>{hint}</Text>
        ) : null
      }
    />
  );
}

/** The list says that its end is near only when its height has changed. */
function useFurtherPages(more: () => void, nextPage: number | null, count: number | undefined) {
  const before = useRef(0);
  useEffect(() => {
    // The page that has just come added nothing that is shown here.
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
