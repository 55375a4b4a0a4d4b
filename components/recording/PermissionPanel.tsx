import type { LucideIcon } from 'lucide-react-native';
import BatteryWarning from 'lucide-react-native/icons/battery-warning';
import MapPin from 'lucide-react-native/icons/map-pin';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import type { PickPhaseProps } from './viewTypes';

const BLUE = colours.blue;
const ORANGE = colours.orange;

type Props = Pick<
  PickPhaseProps,
  'foregroundGranted' | 'backgroundGranted' | 'backgroundTaskAvailable' | 'openLocationSettings'
>;

/** Shows which permission the recorder still needs, if any. */
export function PermissionPanel(props: Props) {
  const { foregroundGranted, backgroundGranted, backgroundTaskAvailable, openLocationSettings } = props;
  if (!foregroundGranted) {
    return (
      // biome-ignore lint/a11y/useValidAriaRole: React Native has this role; browsers get "region".
      <View
        accessible
        role="summary"
        aria-label="Location permission needed. Scarrowden will ask for precise location when you start recording"
        style={[styles.panel, tinted(BLUE)]}
      >
        <Message
          Icon={MapPin}
          colour={BLUE}
          title="Location permission needed"
          text="Scarrowden will ask for precise location when you start. Nothing is recorded until then."
        />
      </View>
    );
  }
  if (!backgroundTaskAvailable || backgroundGranted) return null;
  return (
    <Press
      aria-label="Background GPS not enabled. Open Settings"
      onPress={openLocationSettings}
      style={[styles.panel, tinted(ORANGE)]}
    >
      <Message
        Icon={BatteryWarning}
        colour={ORANGE}
        title="Background GPS not enabled"
        text="GPS will pause when your screen locks. Tap to open Settings."
      />
    </Press>
  );
}

const tinted = (colour: string) => ({
  backgroundColor: withOpacity(colour, 0.12),
  borderColor: withOpacity(colour, 0.5),
});

interface MessageProps {
  Icon: LucideIcon;
  colour: string;
  title: string;
  text: string;
}

function Message({ Icon, colour, title, text }: MessageProps) {
  return (
    <>
      <Icon size={24} color={colour} />
      <View style={styles.texts}>
        <Text style={[styles.title, { color: colour }]}>{title}</Text>
        <Text style={styles.text}>{text}</Text>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  panel: { flexDirection: 'row', gap: 12, padding: 14, borderRadius: 16, borderWidth: 1 },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: 16, fontWeight: '700' },
  text: { color: colours.text, fontSize: 14, lineHeight: 20 },
});
