import { useLocalSearchParams } from 'expo-router';
import Lock from 'lucide-react-native/icons/lock';
import Mountain from 'lucide-react-native/icons/mountain';
import { View } from 'react-native';
import { useStore } from 'zustand';
import { useGoBack } from '@/components/navigation/useGoBack';
import { Button } from '@/components/ui/Button';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { EmptyState } from '@/components/ui/EmptyState';
import { PagedList } from '@/components/ui/PagedList';
import { PageHeader } from '@/components/ui/PageHeader';
import { createSummitLog } from '@/lib/account/summitLogPages';
import { ApiError } from '@/lib/api/client';
import { firstParam } from '@/lib/navigation/params';
import { usePages } from '@/lib/ui/useLoad';
import { useValueForKey } from '@/lib/ui/useValueForKey';
import { navigation } from '@/platform/navigation';
import { SummitLogHeader } from './SummitLogHeader';
import { SummitLogRow } from './SummitLogRow';

const NONE_OF_MINE = {
  Icon: Mountain,
  title: 'No summits yet',
  text: 'Complete an activity to start your log.',
  button: <Button kind="outline" label="Explore fells" onPress={() => navigation.push('/fells')} />,
};
const NONE = {
  Icon: Mountain,
  title: 'No fells summited yet',
  text: 'There are no summits to show here yet.',
};

/** Every hill that a walker has summited. Without an id in the address, the signed-in user's log. */
export function HillsScreen() {
  const walkerId = firstParam(useLocalSearchParams().id) || null;
  const isOwn = walkerId === null;
  const log = useValueForKey(walkerId ?? '', () => createSummitLog(walkerId));
  const about = useStore(log.store, ({ value }) => value?.about);
  const listedCount = useStore(log.store, ({ value }) => value?.items.length ?? 0);
  const error = useStore(log.store, ({ failed }) => failed?.error);
  const goBack = useGoBack();
  const isExpired = isOwn && error instanceof ApiError && error.status === 401;
  const name = about?.name ?? 'User';
  return (
    <>
      <PageHeader
        icon={<CairnIcon size={20} color="#d97706" />}
        title={isOwn || !(about || error) ? 'Summit Log' : `${name}'s Summit Log`}
        onBack={goBack}
        backLabel="Back"
      />
      {isExpired ? (
        <SessionExpired log={log} />
      ) : about?.locked ? (
        <EmptyState
          Icon={Lock}
          title="Summit Log Hidden"
          text={`${name} has chosen to keep their summit log private.`}
          button={<Button kind="outline" label="Go back" spoken="Back" onPress={goBack} />}
        />
      ) : (
        <PagedList
          pages={log}
          top={
            about && (about.uniqueCount > 0 || listedCount > 0) ? (
              <SummitLogHeader log={about} listedCount={listedCount} isOwn={isOwn} />
            ) : null
          }
          row={(fell) => <SummitLogRow fell={fell} />}
          // The service may report a number of summits but list none. An empty state would then be wrong.
          empty={about?.uniqueCount ? <View /> : isOwn ? NONE_OF_MINE : NONE}
          hint="More summits load as you scroll"
          failure={() => ({
            message: `${isOwn ? 'Your' : 'This'} summit log could not be loaded. Check your connection and try again.`,
          })}
        />
      )}
    </>
  );
}

/** Takes the place of the list, so it has to load the log when the user comes back to the screen. */
function SessionExpired({ log }: { log: ReturnType<typeof createSummitLog> }) {
  usePages(log);
  return <EmptyState Icon={Mountain} title="Session expired" text="Please log out and log back in." />;
}
