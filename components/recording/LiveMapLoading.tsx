import { StyleSheet, View } from 'react-native';
import { Spinner } from '@/components/ui/Spinner';

/** Covers the map until it has been drawn. Touches go through to the map. */
export const LiveMapLoading = ({ color }: { color: string }) => (
  <View style={styles.panel}>
    <Spinner label="Loading live map…" showsLabel colour={color} />
  </View>
);

const styles = StyleSheet.create({
  panel: { position: 'absolute', inset: 0, justifyContent: 'center', pointerEvents: 'none' },
});
