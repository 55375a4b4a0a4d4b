import Heart from 'lucide-react-native/icons/heart';
import { StyleSheet } from 'react-native';
import { MemberRow } from '@/components/people/MemberRow';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { Text } from '@/components/ui/Text';
import type { ActivityCardItem } from '@/lib/activities/cardItem';
import { loadLikers } from '@/lib/activities/requests';
import { countWithNoun } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';

interface Props {
  activity: ActivityCardItem;
  onClose: () => void;
}

/** Shows who liked an activity. Render it only while it is open. */
export function LikersSheet({ activity: { id, likeCount }, onClose }: Props) {
  const likers = useLoad(id, (signal) => loadLikers(id, signal));
  return (
    <BottomSheet
      visible
      isList
      sign={<Heart size={20} color={colours.error} fill={colours.error} />}
      title={countWithNoun(likeCount, 'Like')}
      closeLabel="Close likes"
      onClose={onClose}
    >
      <LoadedPage
        isSheet
        load={likers}
        loading="Loading..."
        failure="The people who liked this activity could not be loaded."
        retryLabel="Try Again"
        retrySpoken="Retry loading likes"
      >
        {(people) => (
          <FlatList
            data={people}
            keyExtractor={(person) => person.id}
            renderItem={({ item }) => <MemberRow member={item} />}
            ListEmptyComponent={<Text style={styles.empty}>No likes yet</Text>}
            contentContainerStyle={styles.list}
          />
        )}
      </LoadedPage>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: 16, paddingBottom: 16 },
  empty: { paddingVertical: 40, color: colours.muted, fontSize: 15, textAlign: 'center' },
});
