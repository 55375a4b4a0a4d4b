import Footprints from 'lucide-react-native/icons/footprints';
import Mountain from 'lucide-react-native/icons/mountain';
import Sparkles from 'lucide-react-native/icons/sparkles';
import Users from 'lucide-react-native/icons/users';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { PageHeader } from '@/components/ui/PageHeader';
import { SearchField } from '@/components/ui/SearchField';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { useBlockedMembers } from '@/lib/community/memberBlocked';
import { findWalkers, suggestWalkers, type WalkerCard } from '@/lib/community/walkers';
import { createSearch } from '@/lib/ui/search';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { navigation } from '@/platform/navigation';
import { useFocusEffect } from '@/platform/screenFocus';
import { UserCard } from './UserCard';

const SEARCH_DEBOUNCE_MS = 350;

/** Finds walkers by name or place, and suggests some. */
export function FindWalkersScreen() {
  const [search] = useState(() => createSearch({ ask: findWalkers, waitMs: SEARCH_DEBOUNCE_MS }));
  const { text, found, isSearching, error } = useStore(search.store);
  useFocusEffect(search.focus);
  const isLookingFor = isSearching || found !== undefined || error !== undefined;
  return (
    <>
      <PageHeader
        icon={<Users size={20} color={colours.leaf} />}
        title="Find Walkers"
        subtitle="Connect with fellow walkers and explorers."
        onBack={() => navigation.back('/(tabs)')}
      />
      <View style={styles.search}>
        <SearchField
          label="Search walkers by name or location"
          placeholder="Search by name or location…"
          text={text}
          onChangeText={search.setText}
          isSearching={isSearching}
          hasFailed={error !== undefined}
        />
      </View>
      {isLookingFor ? (
        <Walkers
          walkers={found}
          failure={
            error !== undefined && (
              <LoadFailureState
                compact
                message={apiErrorMessage(error, 'Walker search could not be completed.')}
                onRetry={search.retry}
              />
            )
          }
          empty={
            <EmptyState Icon={Mountain} title="No walkers found" text="Try a different name or location." />
          }
        />
      ) : (
        <Suggestions />
      )}
    </>
  );
}

function Suggestions() {
  const { value, error, reload } = useLoad('suggested walkers', suggestWalkers, {
    reloadOnFocus: () => true,
  });
  return (
    <Walkers
      walkers={value}
      title="SUGGESTED FOR YOU"
      failure={
        error !== undefined &&
        !value?.length && (
          <LoadFailureState
            compact
            message={apiErrorMessage(error, 'Suggested walkers could not be loaded.')}
            onRetry={reload}
          />
        )
      }
      empty={
        <EmptyState
          Icon={Footprints}
          title="Nobody to suggest yet"
          text="Start following other walkers to discover mutual connections."
        />
      }
    />
  );
}

interface WalkersProps {
  /** Undefined while they are loading. */
  walkers: WalkerCard[] | undefined;
  title?: string;
  failure: React.ReactNode;
  empty: React.ReactElement;
}

function Walkers({ walkers, title, failure, empty }: WalkersProps) {
  const blocked = useBlockedMembers();
  return (
    <FlatList
      data={walkers?.filter(({ id }) => !blocked.has(id))}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <UserCard user={item} />}
      keyboardDismissMode="on-drag"
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.list}
      ListHeaderComponent={
        <View style={styles.head}>
          {title && (
            <View style={styles.heading}>
              <Sparkles size={14} color={colours.leaf} />
              <Text role="heading" style={styles.title}>
                {title}
              </Text>
            </View>
          )}
          {failure}
        </View>
      }
      ListEmptyComponent={failure ? null : walkers ? empty : <Spinner fills />}
      ListFooterComponent={
        title && walkers ? (
          <View style={styles.closing}>
            <Users size={20} color={colours.muted} />
            <Text style={styles.closingText}>
              Know a fellow hiker? Search for them above or share Scarrowden with a friend.
            </Text>
          </View>
        ) : null
      }
    />
  );
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: 16, paddingTop: 12 },
  list: { flexGrow: 1, gap: 10, padding: 16 },
  head: { gap: 10 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { color: colours.muted, fontSize: 13, fontWeight: '700', letterSpacing: 1 },
  closing: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginTop: 8,
    padding: 16,
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  closingText: { flex: 1, color: colours.muted, fontSize: 14, lineHeight: 20 },
});
