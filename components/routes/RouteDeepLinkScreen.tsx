import { useLocalSearchParams } from 'expo-router';
import MapIcon from 'lucide-react-native/icons/map';
import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { PageHeader } from '@/components/ui/PageHeader';
import { Spinner } from '@/components/ui/Spinner';
import { apiErrorMessage } from '@/lib/api/client';
import { activityChanged } from '@/lib/changes/activityEdits';
import { firstParam } from '@/lib/navigation/params';
import { findLinkedRoute, readLinkToken } from '@/lib/routes/routeLink';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { useFocusEffect } from '@/platform/screenFocus';
import { LinkedRoute } from './LinkedRoute';

const close = () => navigation.back('/(tabs)/');

/** The screen that a link to a route opens. */
export function RouteDeepLinkScreen() {
  const params = useLocalSearchParams();
  const [id, token] = [firstParam(params.id).trim(), readLinkToken(firstParam(params.token))];
  const { value, error, reload } = useLoad(`${id} ${token}`, (signal) => findLinkedRoute(id, token, signal), {
    outdatedBy: [activityChanged],
  });
  const isTransfer = value?.isTransfer === true;
  // Redirect only while this screen is in front. The user may have opened another one meanwhile.
  useFocusEffect(
    useCallback(() => {
      if (!isTransfer || !token) return;
      navigation.replace(`/(tabs)/map?transferRouteId=${id}&transferToken=${encodeURIComponent(token)}`);
    }, [isTransfer, id, token]),
  );

  return (
    <>
      <PageHeader title="Route" backLabel="Close route" onBack={close} />
      {value && !isTransfer && <LinkedRoute route={value} />}
      {value === null && (
        <EmptyState
          Icon={MapIcon}
          title="Route not found"
          text="This link may have expired or the route may have been deleted."
          button={<Button kind="outline" label="Close" onPress={close} />}
        />
      )}
      {value === undefined && error !== undefined && (
        <View style={styles.failure}>
          <LoadFailureState
            message={apiErrorMessage(error, 'Check your connection and try again.')}
            onRetry={reload}
          />
        </View>
      )}
      {(isTransfer || (value === undefined && !error)) && (
        <Spinner fills showsLabel label="Loading your route…" />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  failure: { flex: 1, justifyContent: 'center', padding: 16 },
});
