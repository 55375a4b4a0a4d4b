import { StyleSheet, View } from 'react-native';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { Card } from '@/components/ui/Card';
import type { ActivityFell } from '@/lib/activities/activityPlaces';
import { navigation } from '@/platform/navigation';
import type { PageProps } from '../useActivityPage';

const MAX_VISITED = 500;

export const PeaksSection = ({ facts }: PageProps) => <Hills title="Peaks" fells={facts.peaks} />;

export const VisitedSection = ({ facts }: PageProps) => (
  <Hills title="Fells visited" fells={facts.visited.slice(0, MAX_VISITED)} />
);

function Hills({ title, fells }: { title: string; fells: ActivityFell[] }) {
  if (fells.length === 0) return null;
  return (
    <Card title={title}>
      <View style={styles.pills}>
        {fells.map((fell) => (
          <ClassificationPill
            key={fell.id}
            fell={fell}
            color={fell.color}
            onPress={
              fell.slug ? () => navigation.push(`/fell/${encodeURIComponent(fell.slug ?? '')}`) : undefined
            }
          />
        ))}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({ pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
