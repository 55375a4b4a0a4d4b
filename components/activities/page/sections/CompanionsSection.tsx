import User from 'lucide-react-native/icons/user';
import UserPlus from 'lucide-react-native/icons/user-plus';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import type { CompanionSuggestion } from '@/lib/activities/activityParts';
import { decideCompanion } from '@/lib/activities/requests';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { activityChanged } from '@/lib/changes/activityEdits';
import { roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import type { PageProps } from '../useActivityPage';

export function CompanionsSection({ activity, parts }: PageProps) {
  const suggestions = parts.context?.companionSuggestions ?? [];
  if (!activity.isOwner || suggestions.length === 0) return null;
  return (
    <Card title="Possible companions" icon={<UserPlus size={17} color={colours.leaf} />}>
      <Text look="quiet">
        {suggestions.length === 1 ? 'Someone' : 'People'} on the same route around the same time.
      </Text>
      {suggestions.map((person) => (
        <Suggestion key={person.id} activityId={activity.id} person={person} />
      ))}
    </Card>
  );
}

function Suggestion({ activityId, person }: { activityId: string; person: CompanionSuggestion }) {
  const { id, userName, userImage, matchScore } = person;
  // Keeps the buttons disabled until the new list has loaded.
  const [isDecided, setDecided] = useState(false);
  const [keys] = useState(createIdempotencyKeys);
  const decide = useAction(
    async (action: 'accept' | 'dismiss') => {
      await decideCompanion(activityId, id, action, keys);
      setDecided(true);
      activityChanged.emit(activityId);
    },
    { failure: { title: 'Could not update companion', message: 'Please try again.' } },
  );
  const name = userName || 'suggested companion';
  const isBusy = decide.isBusy || isDecided;
  return (
    <View style={styles.row}>
      <Avatar image={userImage} name={name} Icon={User} size={38} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {userName}
        </Text>
        <Text look="small">{roundHalfUp(matchScore * 100)}% route match</Text>
      </View>
      <View style={styles.buttons}>
        <Button
          size="small"
          kind="outline"
          colour={colours.leaf}
          label={isBusy ? 'Updating…' : 'Tag'}
          spoken={`Tag ${name}`}
          disabled={isBusy}
          onPress={() => decide.run('accept')}
          style={styles.button}
        />
        <Button
          size="small"
          kind="quiet"
          label="Dismiss"
          spoken={`Dismiss ${name}`}
          disabled={isBusy}
          onPress={() => decide.run('dismiss')}
          style={styles.button}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // On a small phone, the buttons move below the name, which would otherwise be cut off.
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'flex-end', gap: 8 },
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 110 },
  name: { color: colours.text, fontSize: 15, fontWeight: '600' },
  buttons: { flexDirection: 'row', gap: 8 },
  button: { alignSelf: 'center', paddingHorizontal: 10 },
});
