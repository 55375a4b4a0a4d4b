import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { loadMapData } from '@/lib/maps/mapData';
import { readOfflineMapCache } from '@/lib/offline/mapCache';
import { CHARCOAL } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { HillMap } from './HillMap';
import { readChosenStyle } from './useMapStyle';

/** The map with what the phone kept of it, until the service's answer is there. */
export function MapScreen() {
  const kept = useLoad('kept map', async () => ({
    data: await readOfflineMapCache(),
    styleId: await readChosenStyle(),
  }));
  const fresh = useLoad('map', loadMapData);
  const data = fresh.value ?? kept.value?.data;
  if (kept.value && data) return <HillMap data={data} chosenStyleId={kept.value.styleId} />;
  return (
    <View style={styles.waiting}>
      {fresh.error ? (
        <LoadFailureState title="Could not load the map" onRetry={fresh.reload} />
      ) : (
        <ActivityIndicator color="#5d7a52" accessibilityLabel="Loading the map" />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  waiting: { flex: 1, justifyContent: 'center', padding: 20, backgroundColor: CHARCOAL },
});
