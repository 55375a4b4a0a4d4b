import Mountain from 'lucide-react-native/icons/mountain';
import Settings from 'lucide-react-native/icons/settings';
import Upload from 'lucide-react-native/icons/upload';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ActivityCard } from '@/components/activities/card/ActivityCard';
import { useAppTheme } from '@/components/ui/AppTheme';
import { Button } from '@/components/ui/Button';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { PagedList } from '@/components/ui/PagedList';
import { ScreenHeader } from '@/components/ui/ScreenHeader';
import { Spinner } from '@/components/ui/Spinner';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { type AccountFeedKind, createAccountFeeds } from '@/lib/account/feeds';
import { loadAccountSummary, readCachedSummary, SUMMARY_OUTDATED_BY } from '@/lib/account/summary';
import { apiErrorMessage } from '@/lib/api/client';
import { openUploadSheet } from '@/lib/navigation/uploadSheet';
import { colours, readableAccent } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { FEED_KINDS } from './feedKinds';
import { MyTrailsFilter } from './MyTrailsFilter';
import { MyTrailsMenu } from './MyTrailsMenu';
import { OwnProfileCard } from './OwnProfileCard';

/** Planned trails are stored on the phone, so they also work without signal. */
const PLANNED_TRAILS = {
  label: 'Planned Trails',
  hint: 'Opens the routes saved on this device',
  onPress: () => navigation.push('/account/planned'),
};

/** The user's profile, the links to their pages, and the feeds of their activities. */
export function MyTrailsScreen() {
  const colour = readableAccent(useAppTheme().accent);
  const [feedOf] = useState(createAccountFeeds);
  const [kind, setKind] = useState<AccountFeedKind>('all');
  const [isMenuOpen, setMenuOpen] = useState(false);
  const summary = useLoad('summary', loadAccountSummary, {
    saved: readCachedSummary,
    outdatedBy: SUMMARY_OUTDATED_BY,
  });
  // A feed loads when it is first chosen, and then keeps its activities.
  const feed = feedOf(kind);
  const { title, text, button } = FEED_KINDS[kind];
  return (
    <>
      <TopoBackground />
      <ScreenHeader
        title="My Trails"
        showMessages
        showNotifications
        rightActions={[
          {
            icon: <Upload size={22} color={colour} />,
            accessibilityLabel: 'Upload activity',
            accessibilityHint: 'Opens route file and fell journal options',
            onPress: openUploadSheet,
          },
          {
            icon: <Settings size={22} color={colours.muted} />,
            accessibilityLabel: 'My Trails settings',
            onPress: () => setMenuOpen(true),
          },
        ]}
      />
      {summary.value ? (
        <>
          <MyTrailsFilter feed={feed} kind={kind} onChoose={setKind} />
          <PagedList
            key={kind}
            pages={feed}
            top={<OwnProfileCard summary={summary.value} />}
            row={(activity) => <ActivityCard activity={activity} />}
            onRefresh={summary.reload}
            hasTallRows
            empty={{
              Icon: Mountain,
              title,
              text,
              button: button && (
                <Button kind="outline" colour={colour} {...button} onPress={openUploadSheet} />
              ),
            }}
            failure="Your activities could not be loaded."
            style={styles.list}
          />
        </>
      ) : summary.isLoading ? (
        <Spinner fills />
      ) : (
        <View style={styles.failure}>
          <LoadFailureState
            message={apiErrorMessage(summary.error, 'Your trail summary could not be loaded.')}
            onRetry={summary.reload}
            recoveryAction={PLANNED_TRAILS}
          />
        </View>
      )}
      <MyTrailsMenu isOpen={isMenuOpen} onClose={() => setMenuOpen(false)} />
    </>
  );
}

const styles = StyleSheet.create({
  list: { gap: 14, paddingTop: 4 },
  failure: { flex: 1, justifyContent: 'center', padding: 16 },
});
