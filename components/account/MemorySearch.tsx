import SearchX from 'lucide-react-native/icons/search-x';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { EmptyState } from '@/components/ui/EmptyState';
import { SearchField } from '@/components/ui/SearchField';
import { Text } from '@/components/ui/Text';
import { type MemoryPhoto, memoryDate, searchMemories } from '@/lib/account/memories';
import { countWithNoun } from '@/lib/ui/format';
import { MemoryMonths } from './MemoryMonths';

/** The user's own photos, with a search. */
export function MemorySearch({ photos }: { photos: MemoryPhoto[] }) {
  const [query, setQuery] = useState('');
  const found = searchMemories(photos, query);
  return (
    <>
      <View style={styles.search}>
        <SearchField
          text={query}
          onChangeText={setQuery}
          placeholder="Search activities, fells or locations"
          label="Search memories"
          clearLabel="Clear memories search"
        />
        {query.trim() !== '' && (
          <Text aria-live="polite" look="small">
            {found.length} of {countWithNoun(photos.length, 'photo')}
          </Text>
        )}
      </View>
      {found.length === 0 ? (
        <EmptyState
          Icon={SearchX}
          title="No matching memories"
          text="Try an activity, fell or location name."
        />
      ) : (
        // With the query as key, each search starts at the top of its results.
        <MemoryMonths key={query} photos={found} dateOf={memoryDate} step={18} hasScrollbar />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  search: { gap: 6, paddingHorizontal: 14, paddingVertical: 10 },
});
