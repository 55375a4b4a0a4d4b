import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { closeOver } from '@/lib/mapScreen/mapScreen';
import { colours } from '@/lib/ui/theme';

interface Props {
  icon?: ReactNode;
  /** A few words over the title. */
  eyebrow?: string;
  colour?: string;
  title: string;
  closeLabel: string;
  /** Beside the title. */
  badge?: ReactNode;
  /** Below the title. */
  children?: ReactNode;
}

/** What a sheet over the map is about, and its cross. */
export function SheetHead({ icon, eyebrow, colour, title, closeLabel, badge, children }: Props) {
  return (
    <View style={styles.head}>
      {icon}
      <View style={styles.texts}>
        {eyebrow && <Text style={[styles.eyebrow, { color: colour }]}>{eyebrow}</Text>}
        <View style={styles.line}>
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
          {badge}
        </View>
        {children}
      </View>
      <IconButton Icon={X} label={closeLabel} size={20} onPress={() => closeOver()} style={styles.cross} />
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 12, paddingLeft: 18, paddingRight: 8 },
  texts: { flex: 1, gap: 3, paddingTop: 6 },
  eyebrow: { fontSize: 11, fontWeight: '700', letterSpacing: 1.2 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1, color: colours.text, fontSize: 21, lineHeight: 26, fontWeight: '800' },
  cross: { marginTop: -2 },
});
