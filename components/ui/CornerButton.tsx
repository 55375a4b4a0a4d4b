import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from './Press';

/** How far the button sticks out of the thumbnail. Leave this much room above and to the right of it. */
export const CORNER_OVERHANG = 8;

interface Props {
  label: string;
  icon: ReactNode;
  colour: string;
  onPress: () => void;
}

/** A small round button on the top right corner of a thumbnail. */
export function CornerButton({ label, icon, colour, onPress }: Props) {
  return (
    <Press aria-label={label} onPress={onPress} style={styles.corner}>
      <View style={[styles.mark, { backgroundColor: colour }]}>{icon}</View>
    </Press>
  );
}

const styles = StyleSheet.create({
  corner: { position: 'absolute', top: 0, right: 0, width: 44, height: 44, alignItems: 'flex-end' },
  mark: {
    width: 28,
    height: 28,
    marginTop: CORNER_OVERHANG + 2,
    marginRight: CORNER_OVERHANG + 2,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
