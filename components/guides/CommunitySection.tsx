import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { webApi } from '@/lib/api/address';
import { apiJson } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { normaliseCommunityGuides } from '@/lib/guides/indexRecords';
import { createLoad } from '@/lib/ui/load';
import { colours } from '@/lib/ui/theme';
import { GuideList } from './GuideList';
import { NoGuides } from './NoGuides';

const AMBER = '#f59e0b';

export const createCommunityGuides = () =>
  createLoad({
    load: async (signal) => {
      const options = { signal, redirectOnUnauthorized: false };
      const reply = asObject(await apiJson(webApi('/guides/submit?status=approved'), options));
      return normaliseCommunityGuides(reply.submissions ?? reply.guides);
    },
  });

/** Short descriptions of guides written by members. They can't be opened. */
export function CommunitySection({ guides }: { guides: ReturnType<typeof createCommunityGuides> }) {
  return (
    <GuideList
      guides={guides}
      noun="community guides"
      none={
        <NoGuides
          title="No community guides yet"
          text="Community-submitted guides will appear here once approved."
        />
      }
      row={({ id, title, category, excerpt, user }) => (
        <Card key={id}>
          <View style={styles.head}>
            <Avatar image={null} name={user.name} size={36} colour={AMBER} />
            <Text style={styles.author}>{user.name}</Text>
            {category && <Text style={styles.category}>{category}</Text>}
          </View>
          <Text numberOfLines={2} style={styles.title}>
            {title}
          </Text>
          {excerpt && (
            <Text numberOfLines={3} style={styles.text}>
              {excerpt}
            </Text>
          )}
        </Card>
      )}
    />
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  author: { flex: 1, color: colours.soft, fontSize: 15, fontWeight: '600' },
  category: { color: AMBER, fontSize: 13, fontWeight: '700' },
  title: { color: colours.text, fontSize: 17, lineHeight: 23, fontWeight: '700' },
  text: { color: colours.muted, fontSize: 15, lineHeight: 21 },
});
