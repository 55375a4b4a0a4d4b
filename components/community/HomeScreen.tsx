import Bug from 'lucide-react-native/icons/bug';
import Upload from 'lucide-react-native/icons/upload';
import Users from 'lucide-react-native/icons/users';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { TourModal } from '@/components/account/TourModal';
import { ActivityCard } from '@/components/activities/card/ActivityCard';
import { Button } from '@/components/ui/Button';
import { PagedList } from '@/components/ui/PagedList';
import { ScreenHeader } from '@/components/ui/ScreenHeader';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { apiErrorMessage } from '@/lib/api/client';
import { createHomeFeed } from '@/lib/community/homeFeed';
import { useBlockedMembers } from '@/lib/community/memberBlocked';
import { reloadOnReconnect } from '@/lib/community/reloadOnReconnect';
import { openUploadSheet } from '@/lib/navigation/uploadSheet';
import { colours } from '@/lib/ui/theme';
import { useIsOnline } from '@/lib/ui/useIsOnline';
import { navigation } from '@/platform/navigation';
import { FeedSwitch } from './FeedSwitch';
import { useFeedTarget } from './useFeedTarget';
import { useFirstTour } from './useFirstTour';

const EMPTY = {
  Icon: Users,
  title: 'Your feed is empty',
  text: 'Follow other walkers to see their activities here.',
  button: <Button label="Find walkers" onPress={() => navigation.push('/find-walkers')} />,
};

const OFFLINE = {
  title: "You're offline",
  message: "The feed needs a connection. You can still open the map and use areas you've downloaded.",
  recoveryAction: {
    label: 'Open map',
    hint: 'Opens the map and your downloaded areas',
    onPress: () => navigation.push('/map'),
  },
};

/** The first tab: the activities of the walkers whom the user follows. */
export function HomeScreen() {
  const [feed] = useState(createHomeFeed);
  const { pages } = feed;
  const target = useFeedTarget(feed);
  const blocked = useBlockedMembers();
  const isOnline = useIsOnline();
  const tour = useFirstTour(pages);
  useEffect(() => reloadOnReconnect(pages), [pages]);

  return (
    <>
      <TopoBackground />
      <ScreenHeader
        title="Feed"
        showMessages
        showNotifications
        rightActions={[
          {
            icon: <Bug size={21} color={colours.muted} strokeWidth={1.8} />,
            accessibilityLabel: 'Report a bug',
            accessibilityHint: 'Opens the private Scarrowden feedback form',
            onPress: () => navigation.push('/bug-report?from=feed'),
          },
          {
            icon: <Upload size={21} color={colours.muted} strokeWidth={1.8} />,
            accessibilityLabel: 'Upload activity',
            accessibilityHint: 'Opens route file and fell journal options',
            onPress: openUploadSheet,
          },
        ]}
      />
      <FeedSwitch
        current="community"
        onChoose={(half) => (half === 'forum' ? navigation.push('/forum') : void pages.run('pull'))}
      />
      <PagedList
        pages={pages}
        hasTallRows
        select={(cards) => cards.filter(({ user }) => !user?.id || !blocked.has(user.id))}
        row={(activity) => (
          <ActivityCard activity={activity} {...(activity.id === target?.activityId && target.card)} />
        )}
        target={target && { id: target.activityId, key: target.key }}
        empty={EMPTY}
        failure={(error, isEmpty) =>
          isEmpty && !isOnline
            ? OFFLINE
            : { message: apiErrorMessage(error, 'The feed could not be loaded.') }
        }
        style={styles.list}
      />
      <TourModal visible={tour.isOpen} isFirstTime onClose={tour.close} />
    </>
  );
}

const styles = StyleSheet.create({
  list: { gap: 14, padding: 12 },
});
