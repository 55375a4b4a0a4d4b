import { StyleSheet, View } from 'react-native';

/** A bar that is filled to a share from 0 to 1. Larger values fill it completely. */
export function ProgressBar({ share, colour }: { share: number; colour: string }) {
  return (
    <View style={styles.track}>
      <View
        style={[styles.fill, { width: `${Math.min(1, Math.max(0, share)) * 100}%`, backgroundColor: colour }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { height: 6, overflow: 'hidden', borderRadius: 3, backgroundColor: 'rgba(255,255,255,0.08)' },
  fill: { height: '100%', borderRadius: 3 },
});
