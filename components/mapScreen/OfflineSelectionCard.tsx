import Download from 'lucide-react-native/icons/download';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { cancelOfflineAreaSelection, downloadCustomOfflineArea } from '@/lib/mapScreen/offlineAreaSelection';
import { colours } from '@/lib/ui/theme';
import { BAR_BOTTOM, CHROME_GAP, chrome, EDGE } from './chromeStyles';

/** Lies below the map, not over it. So the map's middle, where the square is, stays in sight. */
export const OfflineSelectionCard = () => (
  <View style={[styles.card, chrome.glass]}>
    <Text role="heading" style={styles.title}>
      Position your offline area
    </Text>
    <Text look="note">Pan or zoom the map — the green square is what will download.</Text>
    <View style={styles.buttons}>
      <Button kind="outline" size="small" label="Cancel" onPress={cancelOfflineAreaSelection} />
      <Button
        size="small"
        Icon={Download}
        label="Download area"
        style={styles.main}
        onPress={() => void downloadCustomOfflineArea()}
      />
    </View>
  </View>
);

const styles = StyleSheet.create({
  card: {
    marginTop: CHROME_GAP,
    marginHorizontal: EDGE,
    marginBottom: BAR_BOTTOM,
    gap: 4,
    padding: 16,
    borderRadius: 20,
  },
  title: { color: colours.text, fontSize: 17, fontWeight: '800' },
  buttons: { flexDirection: 'row', gap: 10, marginTop: 10 },
  main: { flex: 1 },
});
