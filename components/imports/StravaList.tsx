import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import type { StravaList as List, StravaActivity } from '@/lib/imports/strava';
import { colours } from '@/lib/ui/theme';
import { usePages } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { RefreshControl } from '@/platform/refreshControl';

interface Props {
  list: List;
  /** The activities to show. */
  shown: readonly StravaActivity[];
  row: (activity: StravaActivity) => ReactElement;
  /** Above the rows, and scrolls with them. */
  top: ReactElement;
  /** Says that there are no activities at all. */
  empty: string;
  onRefresh: () => void;
}

/** The user's activities on Strava. Further pages load only when the user asks for them. */
export function StravaList({ list, shown, row, top, empty, onRefresh }: Props) {
  const { items, nextPage, running, failed } = usePages(list);
  const hasItems = items !== undefined && items.length > 0;
  const isAtEnd = failed?.kind === 'more' && hasItems;
  const failure = failed && (
    <LoadFailureState
      compact={hasItems}
      title="Could not load Strava activities"
      message={apiErrorMessage(failed.error, 'Please try again.')}
      onRetry={() => list.run(isAtEnd ? 'more' : 'pull')}
    />
  );
  return (
    <FlatList
      data={shown}
      keyExtractor={({ id }) => id}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.list}
      refreshControl={
        <RefreshControl refreshing={running === 'pull'} onRefresh={onRefresh} tintColor={colours.strava} />
      }
      renderItem={({ item }) => row(item)}
      ListHeaderComponent={
        <View style={styles.top}>
          {top}
          {!isAtEnd && failure}
        </View>
      }
      ListEmptyComponent={
        hasItems ? (
          <Text style={styles.quiet}>No activities match your filters</Text>
        ) : running || !(items || failed) ? (
          <Spinner showsLabel label="Loading your Strava activities…" />
        ) : failed ? null : (
          <Text style={styles.quiet}>{empty}</Text>
        )
      }
      ListFooterComponent={
        running === 'more' ? (
          <Spinner />
        ) : isAtEnd ? (
          failure
        ) : nextPage && hasItems ? (
          <Button kind="outline" label="Load more activities" onPress={() => list.run('more')} />
        ) : null
      }
    />
  );
}

const styles = StyleSheet.create({
  top: { gap: 10 },
  // Leaves room for the error message that replaces the last button when loading more fails.
  list: { gap: 10, padding: 16, paddingBottom: 100 },
  quiet: { padding: 24, color: colours.muted, fontSize: 15, textAlign: 'center' },
});
