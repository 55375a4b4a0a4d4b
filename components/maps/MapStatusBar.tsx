import { useIsFocused } from 'expo-router';
import { StatusBar } from 'react-native';
import { mapStatusBarStyle } from '@/lib/maps/statusBar';

interface Props {
  styleId?: string;
  isOverDark: boolean;
}

/** The map stays behind other tabs once it was opened, and must then leave the bar to them. */
export const MapStatusBar = ({ styleId, isOverDark }: Props) =>
  useIsFocused() ? <StatusBar animated barStyle={mapStatusBarStyle(styleId, isOverDark)} /> : null;
