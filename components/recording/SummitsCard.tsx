import Mountain from 'lucide-react-native/icons/mountain';
import { StyleSheet, View } from 'react-native';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import type { LiveFell } from '@/lib/recording/types';
import { colours } from '@/lib/ui/theme';

interface Props {
  fells: readonly LiveFell[];
  /** Shown if there are no summits. */
  none: string;
}

export function SummitsCard({ fells, none }: Props) {
  return (
    <Card
      title="Fells summited"
      icon={<Mountain size={20} color={colours.leaf} />}
      figure={String(fells.length)}
    >
      {fells.length > 0 ? (
        <View style={styles.pills}>
          {fells.map((fell) => (
            <ClassificationPill key={fell.id} fell={fell} size="sm" />
          ))}
        </View>
      ) : (
        <Text style={styles.none}>{none}</Text>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  none: { color: colours.soft, fontSize: 14, lineHeight: 20 },
});
