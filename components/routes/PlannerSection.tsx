import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';

interface Props {
  title: string;
  /** Shown under the title. */
  help?: string;
  /** Shown at the end of the title line. */
  actions?: ReactNode;
  children: ReactNode;
}

/** A section of the planner's sheet, with a heading. */
export function PlannerSection({ title, help, actions, children }: Props) {
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <View style={styles.titles}>
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
          {help && <Text look="small">{help}</Text>}
        </View>
        {actions}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 10 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  titles: { flex: 1, gap: 2 },
  title: { color: colours.soft, fontSize: 13, fontWeight: '800', letterSpacing: 0.8 },
});
