import { useIsFocused } from 'expo-router';
import { StatusBar } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { mapStatusBarStyle } from '@/lib/mapScreen/statusBar';
import { useShownMap } from './useShownMap';

/** The map stays behind other tabs once it was opened, and must then leave the bar to them. */
export function MapStatusBar({ isOverDark }: { isOverDark: boolean }) {
  const isFocused = useIsFocused();
  const { styleId } = useShownMap();
  // Below a running import's dark banner the map doesn't reach under the bar.
  const isUnderBar = useSafeAreaInsets().top > 0;
  if (!isFocused) return null;
  return <StatusBar animated barStyle={mapStatusBarStyle(styleId, isOverDark || !isUnderBar)} />;
}
