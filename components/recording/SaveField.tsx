import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';

interface Props {
  Icon: LucideIcon;
  label: string;
  /** After the label, in green. */
  note?: string;
  children: ReactNode;
}

/** A part of the save form under its label. */
export function SaveField({ Icon, label, note, children }: Props) {
  return (
    <View style={styles.field}>
      <View style={styles.label}>
        <Icon size={18} color="#a7c39c" />
        <Text style={styles.text}>{label}</Text>
        {note && <Text style={styles.note}>{note}</Text>}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 8 },
  label: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  text: { color: '#e2e8f0', fontSize: 15, fontWeight: '700' },
  note: { color: '#4ade80', fontSize: 14, fontWeight: '700' },
});
