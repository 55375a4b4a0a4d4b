import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';

/** Lies over the map until that is drawn, and lets touches through. */
export function LiveMapLoading({ color }: { color: string }) {
  return (
    <View style={styles.panel}>
      <ActivityIndicator size="small" color={color} />
      <Text style={styles.text}>Loading live map…</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    pointerEvents: 'none',
  },
  text: { color: colours.soft, fontSize: 15 },
});
