import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface Props {
  isAsleep: boolean;
  children: ReactNode;
}

/** A screen out of sight. Its buttons would otherwise keep their places in the keyboard's order. */
export const Sleeping = ({ isAsleep, children }: Props) => (
  <View style={styles.whole} {...{ inert: isAsleep }}>
    {children}
  </View>
);

const styles = StyleSheet.create({ whole: { flex: 1 } });
