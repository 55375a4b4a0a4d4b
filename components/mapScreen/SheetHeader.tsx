import { StyleSheet, View } from 'react-native';
import { Head, type HeadProps } from '@/components/ui/Head';
import { closeOverlay } from '@/lib/mapScreen/mapScreen';

/** The header of a sheet over the map, with its title and close button. */
export const SheetHeader = (props: HeadProps) => (
  <View style={styles.head}>
    <Head {...props} onClose={() => closeOverlay()} />
  </View>
);

const styles = StyleSheet.create({ head: { paddingHorizontal: 18 } });
