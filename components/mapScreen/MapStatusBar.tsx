import { useIsFocused } from 'expo-router';
import { StatusBar } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { mapStatusBarStyle } from '@/lib/mapScreen/statusBar';
import { useVisibleMapStyle } from './useVisibleMapStyle';

/** Sets the status bar only while the map is focused, because the map stays mounted behind other tabs. */
export function MapStatusBar({ isOverDark }: { isOverDark: boolean }) {
  const isFocused = useIsFocused();
  const { styleId } = useVisibleMapStyle();
  // While an import is running, its dark banner is behind the status bar instead of the map.
  const isUnderBar = useSafeAreaInsets().top > 0;
  if (!isFocused) return null;
  return <StatusBar animated barStyle={mapStatusBarStyle(styleId, isOverDark || !isUnderBar)} />;
}
