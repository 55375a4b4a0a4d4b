import CircleCheck from 'lucide-react-native/icons/circle-check';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { ScrollView, StyleSheet, View } from 'react-native';
import { BinRow } from '@/components/activities/BinRow';
import { EmptyState } from '@/components/ui/EmptyState';
import { IconTile } from '@/components/ui/IconTile';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { Text } from '@/components/ui/Text';
import { loadBin } from '@/lib/activities/bin';
import { countWithNoun } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { useBackKey } from '@/platform/backKey';
import { navigation } from '@/platform/navigation';

const goBack = () => navigation.backTo('/settings?open=danger');

/** Activities that were deleted within the last week, and can be restored. */
export function RecentlyDeletedScreen() {
  const load = useLoad('bin', loadBin);
  useBackKey(() => {
    goBack();
    return true;
  });
  const { value, change } = load;
  return (
    <LoadedPage
      load={load}
      failure="Your recently deleted activities could not be loaded."
      header={
        <PageHeader
          icon={<IconTile Icon={Trash2} colour={colours.error} size={36} />}
          title="Recently Deleted"
          subtitle="Permanently removed after 7 days"
          onBack={goBack}
          actions={
            value?.length ? (
              <Text style={styles.count}>{countWithNoun(value.length, 'item')}</Text>
            ) : undefined
          }
        />
      }
    >
      {(activities) =>
        activities.length === 0 ? (
          <EmptyState
            Icon={CircleCheck}
            title="Your bin is empty"
            text="Deleted activities will appear here for 7 days before being permanently removed."
          />
        ) : (
          <ScrollView contentContainerStyle={styles.content}>
            {activities.map((activity) => (
              <BinRow
                key={activity.id}
                activity={activity}
                onRemoved={() => change((binned) => binned.filter(({ id }) => id !== activity.id))}
              />
            ))}
            <View>
              <Text style={styles.note}>
                Restored activities reappear in your feed. Permanently deleted activities cannot be recovered.
              </Text>
            </View>
          </ScrollView>
        )
      }
    </LoadedPage>
  );
}

const styles = StyleSheet.create({
  count: {
    marginRight: 10,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 12,
    overflow: 'hidden',
    color: colours.error,
    backgroundColor: 'rgba(248,113,113,0.12)',
    fontSize: 13,
    fontWeight: '700',
  },
  content: { gap: 10, padding: 16, paddingBottom: 32 },
  note: { padding: 8, color: colours.muted, fontSize: 13, lineHeight: 19, textAlign: 'center' },
});
