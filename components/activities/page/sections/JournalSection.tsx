import { StyleSheet } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';
import { EditLink } from '../EditLink';
import type { PageProps } from '../useActivityPage';

function placeholder({ completed, isOwner }: PageProps['activity']) {
  if (!completed) return 'Add notes about this route before you go.';
  return isOwner ? 'No entry yet — tap Edit to add one.' : 'No journal entry.';
}

export function JournalSection({ activity }: PageProps) {
  const { id, description, completed, isOwner } = activity;
  return (
    <Card
      title={completed ? 'Journal' : 'Trip notes'}
      action={isOwner && <EditLink activityId={id} noun={completed ? 'journal' : 'trip notes'} />}
    >
      <Text selectable style={[styles.text, !description && styles.none]}>
        {description || placeholder(activity)}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  text: { color: colours.soft, fontSize: 15, lineHeight: 23 },
  none: { color: colours.muted, fontStyle: 'italic' },
});
