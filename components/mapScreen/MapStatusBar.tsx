import { useIsFocused } from 'expo-router';
import { StatusBar } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { mapStatusBarStyle } from '@/lib/mapScreen/statusBar';

interface Props {
  styleId?: string;
  isOverDark: boolean;
}

/** The map stays behind other tabs once it was opened, and must then leave the bar to them. */
export function MapStatusBar({ styleId, isOverDark }: Props) {
  const isFocused = useIsFocused();
  // Below a running import's dark banner the map doesn't reach under the bar.
  const isUnderBar = useSafeAreaInsets().top > 0;
  if (!isFocused) return null;
  return <StatusBar animated barStyle={mapStatusBarStyle(styleId, isOverDark || !isUnderBar)} />;
}
