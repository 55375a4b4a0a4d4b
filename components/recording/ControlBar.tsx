import type { LucideIcon } from 'lucide-react-native';
import Pause from 'lucide-react-native/icons/pause';
import Play from 'lucide-react-native/icons/play';
import Square from 'lucide-react-native/icons/square';
import Undo2 from 'lucide-react-native/icons/undo-2';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { CHARCOAL, colours } from '@/lib/ui/theme';
import type { RecordingPhaseProps } from './viewTypes';

export function ControlBar(props: RecordingPhaseProps) {
  const { paused, stopping, debugExpanded } = props;
  return (
    <View style={styles.bar}>
      {paused ? (
        <RoundButton Icon={Play} label="Resume recording" isPrimary onPress={props.resumeRecording} />
      ) : (
        <RoundButton Icon={Pause} label="Pause recording" isPrimary onPress={props.pauseRecording} />
      )}
      <Press aria-busy={stopping} onPress={() => props.stopRecording()} style={styles.stop}>
        {stopping ? (
          <Spinner isIcon colour={colours.white} />
        ) : (
          <Square size={22} color={colours.white} fill={colours.white} />
        )}
        <Text numberOfLines={1} adjustsFontSizeToFit style={styles.stopText}>
          Stop
        </Text>
      </Press>
      <RoundButton Icon={Undo2} label="Discard recording" onPress={props.confirmDiscard} />
      <Press
        aria-label={debugExpanded ? 'Hide recording diagnostics' : 'Show recording diagnostics'}
        aria-expanded={debugExpanded}
        onPress={() => props.setDebugExpanded(!debugExpanded)}
        style={styles.debug}
      >
        <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={styles.debugText}>
          {debugExpanded ? 'Hide' : 'Debug'}
        </Text>
      </Press>
    </View>
  );
}

interface RoundButtonProps {
  Icon: LucideIcon;
  label: string;
  /** For the button that pauses and resumes, which is larger and brighter than the others. */
  isPrimary?: boolean;
  onPress: () => void;
}

const RoundButton = ({ isPrimary = false, ...button }: RoundButtonProps) => (
  <IconButton
    {...button}
    purpose={button.label}
    size={isPrimary ? 34 : 24}
    colour={isPrimary ? CHARCOAL : colours.text}
    isFilled={isPrimary}
    style={[styles.round, isPrimary && styles.main]}
  />
);

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 12, paddingTop: 10 },
  round: { width: 56, height: 56, borderRadius: 28, backgroundColor: '#2b2b2b' },
  main: { width: 76, height: 76, borderRadius: 38, backgroundColor: colours.text },
  stop: {
    flex: 1,
    minHeight: 76,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    paddingHorizontal: 10,
    borderRadius: 24,
    backgroundColor: '#dc2626',
  },
  stopText: { flexShrink: 1, color: colours.white, fontSize: 22, fontWeight: '800' },
  debug: { minWidth: 48, minHeight: 56, alignItems: 'center', justifyContent: 'center' },
  debugText: { color: colours.muted, fontSize: 13, fontWeight: '600' },
});
