import Check from 'lucide-react-native/icons/check';
import Send from 'lucide-react-native/icons/send';
import { StyleSheet, View } from 'react-native';
import { MemberRow } from '@/components/people/MemberRow';
import { Button } from '@/components/ui/Button';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { SearchField } from '@/components/ui/SearchField';
import { Text } from '@/components/ui/Text';
import { loadFollowers, loadFollowing, searchPeople } from '@/lib/activities/shareRecipients';
import { apiErrorMessage } from '@/lib/api/client';
import type { MemberSummary } from '@/lib/api/members';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { useSearch } from '@/lib/ui/useSearch';
import { FlatList } from '@/platform/flatList';

const SEARCH_FROM = 2;
const SEARCH_DEBOUNCE_MS = 350;

export type RecipientGroup = 'following' | 'followers';

const TEXTS = {
  following: {
    label: 'Search people',
    none: 'No one to show yet',
    failureTitle: undefined,
    failure: 'People could not be loaded.',
  },
  followers: {
    label: 'Search followers',
    none: 'No followers found.',
    failureTitle: 'Could not load followers',
    failure: 'Please try again.',
  },
};

interface Props {
  recipients: RecipientGroup;
  sentUserIds: string[];
  sendingUserId: string | null;
  onSend: (walker: MemberSummary) => void;
}

/**
 * People who can be sent an activity. The search covers all members for "following", but only the followers
 * for "followers".
 */
export function ShareRecipients({ recipients, sentUserIds, sendingUserId, onSend }: Props) {
  const { label, none, failureTitle, ...texts } = TEXTS[recipients];
  const session = useSession();
  const userId = session?.userId ?? '';
  const known = useLoad(`${recipients} ${userId}`, (signal) =>
    recipients === 'followers' ? loadFollowers(signal) : loadFollowing(userId, signal),
  );
  const search = useSearch({
    ask: async (text, signal) => (recipients === 'followers' ? [] : searchPeople(text, signal)),
    minLength: SEARCH_FROM,
    waitMs: SEARCH_DEBOUNCE_MS,
  });
  const wanted = search.text.trim().toLowerCase();
  const isSearch = recipients === 'following' && wanted.length >= SEARCH_FROM;
  const people = isSearch
    ? search.found
    : known.value?.filter(({ name }) => recipients === 'following' || name.toLowerCase().includes(wanted));
  const error = isSearch ? search.error : people ? undefined : known.error;
  const failure = isSearch ? 'Search results could not be loaded.' : texts.failure;

  return (
    <View style={styles.people}>
      <View style={styles.field}>
        <SearchField
          label={label}
          placeholder={`${label}...`}
          clearLabel="Clear people search"
          text={search.text}
          onChangeText={search.setText}
          isSearching={(isSearch && search.isSearching) || known.isLoading}
        />
      </View>
      {error ? (
        <View style={styles.list}>
          <LoadFailureState
            compact
            title={failureTitle}
            message={apiErrorMessage(error, failure)}
            onRetry={isSearch ? search.retry : known.reload}
            retrySpoken="Try loading people again"
          />
        </View>
      ) : (
        <FlatList
          keyboardShouldPersistTaps="handled"
          data={people ?? []}
          extraData={[sentUserIds, sendingUserId]}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => (
            <MemberRow
              member={item}
              detail={recipients === 'followers' && item.username ? `@${item.username}` : undefined}
              end={
                <SendButton
                  name={item.name}
                  isSent={sentUserIds.includes(item.id)}
                  isBusy={sendingUserId === item.id}
                  onPress={() => onSend(item)}
                />
              }
            />
          )}
          ListEmptyComponent={
            people ? <Text style={styles.empty}>{isSearch ? 'No users found' : none}</Text> : null
          }
          contentContainerStyle={styles.list}
        />
      )}
    </View>
  );
}

interface SendButtonProps {
  name: string;
  isSent: boolean;
  isBusy: boolean;
  onPress: () => void;
}

const SendButton = ({ name, isSent, isBusy, onPress }: SendButtonProps) => (
  <Button
    size="small"
    kind={isSent ? 'quiet' : 'outline'}
    colour={isSent ? colours.leaf : undefined}
    label={isSent ? 'Sent' : 'Send'}
    spoken={isSent ? `Sent to ${name}` : `Send activity to ${name}`}
    Icon={isSent ? Check : Send}
    isBusy={isBusy}
    isDone={isSent}
    onPress={onPress}
    style={styles.send}
  />
);

const styles = StyleSheet.create({
  people: { flexShrink: 1 },
  field: { paddingHorizontal: 16, paddingBottom: 8 },
  // Room for a few people, so that the sheet doesn't jump when they have loaded.
  list: { minHeight: 200, paddingHorizontal: 16, paddingBottom: 12 },
  empty: { paddingVertical: 36, color: colours.muted, fontSize: 15, textAlign: 'center' },
  send: { alignSelf: 'center' },
});
