import User from 'lucide-react-native/icons/user';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Card } from '@/components/ui/Card';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import type { PageProps } from '../useActivityPage';

/** Other people who have walked the same route. */
export function CommunitySection({ parts }: PageProps) {
  const people = parts.context?.routeCommunity ?? [];
  if (people.length === 0) return null;
  return (
    <Card title="Route community">
      <View style={styles.people}>
        {people.map(({ id, userName, userImage }) => (
          <Press
            key={id}
            role="link"
            hitSlop={4}
            onPress={() => navigation.push(`/profile/${encodeURIComponent(id)}`)}
            style={styles.person}
          >
            <Avatar image={userImage} name={userName} Icon={User} size={26} />
            <Text style={styles.name}>{userName}</Text>
          </Press>
        ))}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  people: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  person: {
    maxWidth: '100%',
    minHeight: 38,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 6,
    paddingRight: 12,
    borderRadius: 19,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  name: { flexShrink: 1, color: colours.soft, fontSize: 14 },
});
