import Mic from 'lucide-react-native/icons/mic';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import type { VoiceRecorder } from '@/lib/messages/voiceNote';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';

const LABELS = {
  idle: 'Start voice recording',
  starting: 'Starting voice recording',
  recording: 'Stop voice recording',
  stopping: 'Stopping voice recording',
};

export function VoiceButton({ recorder, disabled }: { recorder: VoiceRecorder; disabled: boolean }) {
  const { phase, seconds } = useStore(recorder.store);
  const isRecording = phase === 'recording';
  return (
    <View style={[styles.place, isRecording && styles.recording]}>
      <IconButton
        Icon={Mic}
        label={LABELS[phase]}
        colour={phase === 'idle' ? undefined : colours.error}
        isBusy={phase === 'starting' || phase === 'stopping'}
        disabled={disabled && !isRecording}
        onPress={isRecording ? recorder.stopVoiceRecording : recorder.startVoiceRecording}
      />
      {isRecording && <Text style={styles.time}>{seconds}s</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { flexDirection: 'row', alignItems: 'center', borderRadius: 22 },
  recording: { paddingRight: 12, backgroundColor: withOpacity(colours.error, 0.16) },
  time: { color: colours.error, fontSize: 15, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
