import MapPin from 'lucide-react-native/icons/map-pin';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { pressGuard } from '@/lib/mapScreen/mapScreen';
import { colours } from '@/lib/ui/theme';
import { chrome } from './chromeStyles';

const AFTER_TOUCH_MS = 1200;

interface Props {
  title: string;
  text: string;
  cancelLabel: string;
  onCancel: () => void;
}

/** Tells the user what the next tap on the map chooses. */
export const MapPickPrompt = ({ title, text, cancelLabel, onCancel }: Props) => (
  <View
    onTouchStart={() => pressGuard.suppressMapPresses(AFTER_TOUCH_MS)}
    style={[styles.card, chrome.glass]}
  >
    <MapPin size={22} color={colours.leaf} />
    <View style={styles.texts}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      <Text look="small">{text}</Text>
    </View>
    <IconButton Icon={X} label={cancelLabel} onPress={onCancel} />
  </View>
);

const styles = StyleSheet.create({
  card: {
    alignSelf: 'stretch',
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
});
