import Globe from 'lucide-react-native/icons/globe';
import Lock from 'lucide-react-native/icons/lock';
import { Pressable, StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';

interface Props {
  isPrivate: boolean;
  onChange: (isPrivate: boolean) => void;
}

/** The whole row is the switch: its knob alone is too small for cold fingers. */
export function PrivacySwitch({ isPrivate, onChange }: Props) {
  return (
    <Pressable
      accessibilityRole="switch"
      accessibilityLabel="Make activity private"
      aria-checked={isPrivate}
      onPress={() => onChange(!isPrivate)}
      style={styles.row}
    >
      {isPrivate ? <Lock size={24} color="#fbbf24" /> : <Globe size={24} color="#4ade80" />}
      <View style={styles.texts}>
        <Text style={styles.title}>{isPrivate ? 'Private' : 'Public'}</Text>
        <Text style={styles.text}>{isPrivate ? 'Only visible to you' : 'Visible to your followers'}</Text>
      </View>
      <View style={[styles.track, isPrivate && styles.on]}>
        <View style={styles.knob} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 16,
    backgroundColor: '#242424',
  },
  texts: { flex: 1 },
  title: { color: '#f8fafc', fontSize: 17, fontWeight: '700' },
  text: { color: '#cbd5e1', fontSize: 14 },
  track: {
    width: 56,
    padding: 3,
    borderRadius: 17,
    alignItems: 'flex-start',
    backgroundColor: '#475569',
  },
  on: { alignItems: 'flex-end', backgroundColor: '#5d7a52' },
  knob: { width: 28, height: 28, borderRadius: 14, backgroundColor: '#f8fafc' },
});
