import Pause from 'lucide-react-native/icons/pause';
import Play from 'lucide-react-native/icons/play';
import RotateCw from 'lucide-react-native/icons/rotate-cw';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { createPlayback } from '@/lib/messages/playback';
import { formatMinutes } from '@/lib/ui/format';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { useValueForKey } from '@/lib/ui/useValueForKey';
import { dialog } from '@/platform/dialog';

interface Props {
  uri: string;
  /** The user's own voice notes are green. */
  isMine?: boolean;
  /** The note hasn't been sent yet. It is a file on the phone, so it is loaded at once. */
  isPending?: boolean;
}

const FAULTS = {
  pending: ['Preview unavailable', 'This voice note could not be previewed. Record it again before sending.'],
  sent: [
    'Voice note unavailable',
    'This voice note could not be played. Please refresh the conversation and try again.',
  ],
} as const;

export function VoiceNoteBubble({ uri, isMine = false, isPending = false }: Props) {
  const playback = useValueForKey(uri, () => {
    const [title, message] = FAULTS[isPending ? 'pending' : 'sent'];
    return createPlayback(uri, () => void dialog.tell(title, message));
  });
  useEffect(() => {
    if (isPending) playback.load();
    return playback.release;
  }, [playback, isPending]);
  const { phase, isPlaying, durationS } = useStore(playback.store);

  const isLoading = phase === 'loading';
  const [what, tap] = isPending ? ['voice note preview', 'Tap to preview'] : ['voice note', 'Tap to play'];
  const texts = {
    idle: [`Play ${what}`, tap],
    loading: isPending
      ? ['Preparing voice note preview', 'Preparing preview…']
      : ['Loading voice note', 'Loading…', 'Restarts loading this voice note'],
    late: [`Retry ${what}`, 'Could not load · Tap to retry', `Tries loading this ${what} again`],
    ready: [
      `${isPlaying ? 'Pause' : 'Play'} ${what}`,
      [isPending && formatMinutes(durationS), isPlaying ? 'Playing' : tap].filter(Boolean).join(' · '),
    ],
  };
  const [label, text, hint] = texts[phase];
  const Icon = phase === 'late' ? RotateCw : isPlaying ? Pause : Play;
  return (
    <Press
      aria-label={label}
      accessibilityHint={hint}
      aria-busy={isLoading}
      onPress={playback.togglePlayback}
      style={[styles.note, isMine && styles.mine]}
    >
      <View style={styles.symbol}>
        {isLoading ? (
          <Spinner isIcon colour={colours.white} />
        ) : (
          <Icon size={19} color={colours.white} fill={phase === 'late' ? 'none' : colours.white} />
        )}
      </View>
      <View style={styles.texts}>
        <Text style={styles.title}>Voice note</Text>
        <Text style={[styles.text, isMine && styles.mineText]}>{text}</Text>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  note: {
    minWidth: 210,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 11,
    padding: 10,
    paddingRight: 16,
    borderRadius: 18,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  mine: { backgroundColor: colours.action },
  symbol: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.16)',
  },
  texts: { flexShrink: 1 },
  title: { color: colours.white, fontSize: 15, fontWeight: '700' },
  text: { color: colours.muted, fontSize: 13, fontVariant: ['tabular-nums'] },
  mineText: { color: colours.text },
});
