import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface Props {
  isHidden: boolean;
  children: ReactNode;
}

/** Wraps a screen. While the screen is out of sight, `inert` keeps the Tab key from reaching its buttons. */
export const FreezeWhenHidden = ({ isHidden, children }: Props) => (
  <View style={styles.whole} {...{ inert: isHidden }}>
    {children}
  </View>
);

const styles = StyleSheet.create({ whole: { flex: 1 } });
