import { useSafeAreaInsets } from 'react-native-safe-area-context';

const MIN = 24;

/** The height of the strip that covers the page behind the status bar. */
export const useCoverHeight = () => Math.max(useSafeAreaInsets().top, MIN);
