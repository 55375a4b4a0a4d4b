import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

/** On a tablet and in a browser's window a page is no wider than it is good to read. */
const GREATEST_WIDTH = 720;

/** The width of the pages, for what must be measured before it is drawn. */
export const usePageWidth = () => Math.min(GREATEST_WIDTH, useWindowDimensions().width);

interface Props {
  /** Takes the whole window, as a map does. */
  isWide?: boolean;
  children: ReactNode;
}

/** Holds a screen, whose parts stand in it one below the other. The frames around it give them their dark ground. */
export const Page = ({ isWide = false, children }: Props) => (
  <View role="main" style={[styles.page, !isWide && styles.narrow]}>
    {children}
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1 },
  narrow: { alignSelf: 'center', width: '100%', maxWidth: GREATEST_WIDTH },
});
