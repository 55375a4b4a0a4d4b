import { useSafeAreaInsets } from 'react-native-safe-area-context';

const LEAST = 24;

/** Of the strip at the page's top that the phone's own signs stand on. */
export const useCoverHeight = () => Math.max(useSafeAreaInsets().top, LEAST);
