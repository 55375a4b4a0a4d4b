import { useLocalSearchParams } from 'expo-router';
import ImageIcon from 'lucide-react-native/icons/image';
import Lock from 'lucide-react-native/icons/lock';
import { useGoBack } from '@/components/navigation/useGoBack';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { loadMemories, type MemoryPhoto } from '@/lib/account/memories';
import { firstParam } from '@/lib/navigation/params';
import { countWithNoun } from '@/lib/ui/format';
import { useLoad } from '@/lib/ui/useLoad';
import { MemoryMonths } from './MemoryMonths';
import { MemorySearch } from './MemorySearch';

const uploadDate = ({ createdAt }: MemoryPhoto) => createdAt;

/** The photos of a walker's activities, by month. Without an id in the address, the signed-in user's. */
export function MemoriesScreen() {
  const walkerId = firstParam(useLocalSearchParams().id) || null;
  const load = useLoad(`memories ${walkerId}`, (signal) => loadMemories(walkerId, signal), {
    retries: 'never',
  });
  const { value, isLoading } = load;
  const goBack = useGoBack();
  const isOwn = walkerId === null;
  const name = value?.name ?? 'User';
  return (
    <LoadedPage
      load={load}
      failure={{
        always: `${isOwn ? 'Your' : 'These'} memories could not be loaded. Check your connection and try again.`,
      }}
      header={
        <PageHeader
          title={isOwn || isLoading ? 'Memories' : `${name}'s Memories`}
          subtitle={
            value?.photos.length && !value.locked ? countWithNoun(value.photos.length, 'photo') : undefined
          }
          onBack={goBack}
          backLabel="Back"
        />
      }
    >
      {({ locked, photos }) => {
        if (locked) {
          return (
            <EmptyState
              Icon={Lock}
              title="Memories Hidden"
              text={`${name} has chosen to keep their memories private.`}
              button={<Button kind="outline" label="Go back" spoken="Back" onPress={goBack} />}
            />
          );
        }
        if (photos.length === 0) {
          return isOwn ? (
            <EmptyState
              Icon={ImageIcon}
              title="No memories yet"
              text="Photos added to your activities will appear here."
            />
          ) : (
            <EmptyState
              Icon={ImageIcon}
              title="No memories yet."
              text={`${name} hasn't shared any photos from their adventures.`}
            />
          );
        }
        return isOwn ? (
          <MemorySearch photos={photos} />
        ) : (
          <MemoryMonths photos={photos} dateOf={uploadDate} step={60} />
        );
      }}
    </LoadedPage>
  );
}
