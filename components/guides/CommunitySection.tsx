import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Card } from '@/components/ui/Card';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { webApi } from '@/lib/api/address';
import { apiErrorMessage, apiJson } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { normaliseCommunityGuides } from '@/lib/guides/indexRecords';
import { createLoad } from '@/lib/ui/load';
import { colours } from '@/lib/ui/theme';
import { useKeptLoad } from '@/lib/ui/useLoad';
import { NoGuides } from './NoGuides';
import { ShowMore, useShown } from './ShowMore';

const AMBER = '#f59e0b';

export const createCommunityGuides = () =>
  createLoad({
    load: async (signal) => {
      const options = { signal, redirectOnUnauthorized: false };
      const reply = asObject(await apiJson(webApi('/guides/submit?status=approved'), options));
      return normaliseCommunityGuides(reply.submissions ?? reply.guides);
    },
  });

/** What members have written, for reading only. */
export function CommunitySection({ guides }: { guides: ReturnType<typeof createCommunityGuides> }) {
  const { value, error, reload } = useKeptLoad(guides);
  const { count, more } = useShown(12, '');
  if (error) {
    return (
      <LoadFailureState
        compact
        message={apiErrorMessage(error, 'Community guides could not be loaded.')}
        onRetry={reload}
        retrySpoken="Try loading guides again"
      />
    );
  }
  if (!value) return <Spinner fills />;
  if (value.length === 0) {
    return (
      <NoGuides
        title="No community guides yet"
        text="Community-submitted guides will appear here once approved."
      />
    );
  }
  return (
    <>
      {value.slice(0, count).map(({ id, title, category, excerpt, user }) => (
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
      ))}
      {value.length > count && <ShowMore label="Show more community guides" onPress={more} />}
    </>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  author: { flex: 1, color: colours.soft, fontSize: 15, fontWeight: '600' },
  category: { color: AMBER, fontSize: 13, fontWeight: '700' },
  title: { color: colours.text, fontSize: 17, lineHeight: 23, fontWeight: '700' },
  text: { color: colours.muted, fontSize: 15, lineHeight: 21 },
});
