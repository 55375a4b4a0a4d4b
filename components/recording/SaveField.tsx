import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { FieldLabel } from '@/components/ui/FieldLabel';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';

interface Props {
  Icon: LucideIcon;
  label: string;
  /** Shown after the label, in green. */
  note?: string;
  children: ReactNode;
}

/** A part of the save form under its label. */
export function SaveField({ Icon, label, note, children }: Props) {
  return (
    <View style={styles.field}>
      <View style={styles.label}>
        <Icon size={16} color={colours.leaf} />
        <FieldLabel text={label} />
        {note && <Text style={styles.note}>{note}</Text>}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 8 },
  label: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  note: { color: colours.good, fontSize: 14, fontWeight: '700' },
});
