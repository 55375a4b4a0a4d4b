import Radio from 'lucide-react-native/icons/radio';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { describeSession, type RecordingDiagnosticsSession } from '@/lib/recording/diagnosticsSessions';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';

/** Shows one recording of a tester. */
export function DiagnosticsCard({ session }: { session: RecordingDiagnosticsSession }) {
  const { isLive, startedAt, state, figures, rejections } = describeSession(session);
  return (
    <View style={[styles.card, isLive && styles.live]}>
      <View style={styles.top}>
        <Radio size={17} color={isLive ? colours.leaf : colours.muted} />
        <Text style={styles.title}>{isLive ? 'Live test in progress' : 'Recording test complete'}</Text>
      </View>
      <Text look="small">{startedAt}</Text>
      <Text look="small">{state}</Text>
      <Text style={styles.figures}>{figures}</Text>
      {rejections && <Text style={styles.rejections}>{rejections}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 4,
    padding: 14,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  live: { borderColor: colours.action },
  top: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, color: colours.text, fontSize: 15, fontWeight: '800' },
  figures: { color: colours.soft, fontSize: 14, fontVariant: ['tabular-nums'] },
  rejections: { color: colours.warning, fontSize: 13 },
});
