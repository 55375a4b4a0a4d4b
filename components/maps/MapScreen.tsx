import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { loadMapData } from '@/lib/maps/mapData';
import { type OfflineMapCache, readOfflineMapCache } from '@/lib/offline/mapCache';
import { CHARCOAL } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { HillMap } from './HillMap';
import { readChosenStyle } from './useMapStyle';

/** Shows the map that the phone kept, until the service's answer is there. */
export function MapScreen() {
  const { value } = useLoad('kept map', async () => ({
    kept: await readOfflineMapCache(),
    chosenStyleId: await readChosenStyle(),
  }));
  return value ? <LoadedMap {...value} /> : <Waiting />;
}

interface Props {
  kept: OfflineMapCache | null;
  chosenStyleId: string | null;
}

function LoadedMap({ kept, chosenStyleId }: Props) {
  const { value, error, reload } = useLoad('map', (signal) => loadMapData(signal, kept?.savedAt));
  const data = value ?? kept;
  if (data) return <HillMap data={data} chosenStyleId={chosenStyleId} />;
  return <Waiting onRetry={error ? reload : undefined} />;
}

const Waiting = ({ onRetry }: { onRetry?: () => void }) => (
  <View style={styles.waiting}>
    {onRetry ? (
      <LoadFailureState title="Could not load the map" onRetry={onRetry} />
    ) : (
      <ActivityIndicator color="#5d7a52" accessibilityLabel="Loading the map" />
    )}
  </View>
);

const styles = StyleSheet.create({
  waiting: { flex: 1, justifyContent: 'center', padding: 20, backgroundColor: CHARCOAL },
});
