import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { CHARCOAL } from '@/lib/ui/theme';
import { MapStatusBar } from './MapStatusBar';

interface Props {
  /** Given once the map couldn't be loaded. */
  onRetry?: () => void;
}

/** In the map's place until there is one. */
export const MapWaiting = ({ onRetry }: Props) => (
  <View style={styles.waiting}>
    <MapStatusBar isOverDark />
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
