import { StyleSheet, View } from 'react-native';
import { MemberRow } from '@/components/people/MemberRow';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import type { ActivityCardItem } from '@/lib/activities/cardItem';
import { askLikers } from '@/lib/activities/requests';
import { apiErrorMessage } from '@/lib/api/client';
import { counted } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';

interface Props {
  activity: ActivityCardItem;
  onClose: () => void;
}

/** Who liked an activity; mounted while it is open. */
export function LikersSheet({ activity: { id, likeCount }, onClose }: Props) {
  const { value: likers, error, reload } = useLoad(id, (signal) => askLikers(id, signal));
  const failure = 'The people who liked this activity could not be loaded.';
  return (
    <BottomSheet visible isList title={counted(likeCount, 'Like')} closeLabel="Close likes" onClose={onClose}>
      {likers ? (
        <FlatList
          data={likers}
          keyExtractor={(person) => person.id}
          renderItem={({ item }) => <MemberRow member={item} />}
          ListEmptyComponent={<Text style={styles.empty}>No likes yet</Text>}
          contentContainerStyle={styles.list}
        />
      ) : error ? (
        <View style={styles.list}>
          <LoadFailureState
            compact
            message={apiErrorMessage(error, failure)}
            onRetry={reload}
            retrySpoken="Retry loading likes"
          />
        </View>
      ) : (
        <Spinner showsLabel label="Loading..." />
      )}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: 16, paddingBottom: 16 },
  empty: { paddingVertical: 40, color: colours.muted, fontSize: 15, textAlign: 'center' },
});
