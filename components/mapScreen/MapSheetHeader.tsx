import { StyleSheet, View } from 'react-native';
import { PanelHeader, type PanelHeaderProps } from '@/components/ui/PanelHeader';
import { closeOverlay } from '@/lib/mapScreen/mapScreen';

/** The header of a sheet over the map, with its title and close button. */
export const MapSheetHeader = (props: PanelHeaderProps) => (
  <View style={styles.head}>
    <PanelHeader {...props} onClose={() => closeOverlay()} />
  </View>
);

const styles = StyleSheet.create({ head: { paddingHorizontal: 18 } });
