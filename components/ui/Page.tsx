import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

/** On tablets and in browsers, wider pages would be hard to read. */
const MAX_PAGE_WIDTH = 720;

/** The width of a page, for content that needs it before it is rendered. */
export const usePageWidth = () => Math.min(MAX_PAGE_WIDTH, useWindowDimensions().width);

interface Props {
  /** Takes the full width of the window, for a map. */
  isWide?: boolean;
  children: ReactNode;
}

/** The column that every screen is in. Its dark background comes from the navigators around it. */
export const Page = ({ isWide = false, children }: Props) => (
  <View role="main" style={[styles.page, !isWide && styles.narrow]}>
    {children}
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1 },
  narrow: { alignSelf: 'center', width: '100%', maxWidth: MAX_PAGE_WIDTH },
});
