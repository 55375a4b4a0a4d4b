import type { LucideIcon } from 'lucide-react-native';
import type { ReactElement, ReactNode } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import { apiErrorMessage } from '@/lib/api/client';
import type { Listed } from '@/lib/ui/edits';
import type { Pages } from '@/lib/ui/pages';
import { CHARCOAL } from '@/lib/ui/theme';
import { usePages } from '@/lib/ui/useLoad';
import { RefreshControl } from '@/platform/refreshControl';
import { LoadFailureState } from './LoadFailureState';
import { Text } from './Text';

interface Props<Item extends Listed> {
  header: ReactNode;
  pages: Pages<Item>;
  row: (item: Item) => ReactElement;
  empty: { Icon: LucideIcon; title: string; text: string };
  /** Said of a failure that has no words of its own. */
  failure: string;
}

/** A page of one list: header, rows, pull to refresh, further pages, and what stands there when there are none. */
export function ListScreen<Item extends Listed>({ header, pages, row, empty, failure }: Props<Item>) {
  const { items, running, failed } = usePages(pages);
  const isAtEnd = failed?.asking === 'more';
  const panel = failed && (
    <LoadFailureState
      compact={items !== undefined && items.length > 0}
      message={apiErrorMessage(failed.error, failure)}
      onRetry={() => pages.run(isAtEnd ? 'more' : 'pull')}
    />
  );
  return (
    <View style={styles.screen}>
      {header}
      <FlatList
        data={items ?? []}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => row(item)}
        refreshControl={
          <RefreshControl
            refreshing={running === 'pull'}
            onRefresh={() => pages.run('pull')}
            tintColor="#5d7a52"
          />
        }
        onEndReached={pages.more}
        onEndReachedThreshold={0.5}
        contentContainerStyle={styles.list}
        ListHeaderComponent={isAtEnd ? null : panel}
        ListEmptyComponent={
          failed ? null : items ? (
            <View style={styles.empty}>
              <empty.Icon size={40} color="#64748b" />
              <Text style={styles.title}>{empty.title}</Text>
              <Text style={styles.text}>{empty.text}</Text>
            </View>
          ) : (
            <ActivityIndicator color="#5d7a52" accessibilityLabel="Loading" />
          )
        }
        ListFooterComponent={
          running === 'more' ? <ActivityIndicator color="#5d7a52" /> : isAtEnd ? panel : null
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: CHARCOAL },
  list: { flexGrow: 1, gap: 8, padding: 16 },
  empty: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 32 },
  title: { color: '#f1f5f9', fontSize: 18, fontWeight: '700' },
  text: { color: '#94a3b8', fontSize: 15, lineHeight: 22, textAlign: 'center' },
});
