import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface Props {
  isAsleep: boolean;
  children: ReactNode;
}

/** Wraps a screen. While the screen is out of sight, `inert` keeps the Tab key from reaching its buttons. */
export const Sleeping = ({ isAsleep, children }: Props) => (
  <View style={styles.whole} {...{ inert: isAsleep }}>
    {children}
  </View>
);

const styles = StyleSheet.create({ whole: { flex: 1 } });
