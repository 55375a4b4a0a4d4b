import MapPin from 'lucide-react-native/icons/map-pin';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { pressGuard } from '@/lib/mapScreen/mapScreen';
import { type AutoRoutePointKind, routeGenerator } from '@/lib/routes/routeGenerator';
import { colours } from '@/lib/ui/theme';
import { chrome } from './chromeStyles';

const AFTER_TOUCH_MS = 1200;

/** Says what the next press on the map chooses. */
export const PointPicking = ({ kind, top }: { kind: AutoRoutePointKind; top: number }) => (
  <View
    onTouchStart={() => pressGuard.suppressMapPresses(AFTER_TOUCH_MS)}
    style={[styles.card, chrome.glass, { top: top + 8 }]}
  >
    <MapPin size={22} color={colours.leaf} />
    <View style={styles.texts}>
      <Text role="heading" style={styles.title}>
        Choose {kind}
      </Text>
      <Text style={styles.text}>Tap the map, a fell, car park or bus stop</Text>
    </View>
    <IconButton Icon={X} label="Cancel choosing route point" onPress={routeGenerator.cancelPick} />
  </View>
);

const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    left: 14,
    right: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    paddingLeft: 16,
    paddingRight: 6,
    borderRadius: 20,
  },
  texts: { flex: 1 },
  title: { color: colours.text, fontSize: 16, fontWeight: '800' },
  text: { color: colours.muted, fontSize: 13 },
});
