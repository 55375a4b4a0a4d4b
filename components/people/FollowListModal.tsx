import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Users from 'lucide-react-native/icons/users';
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { normaliseMemberList } from '@/lib/api/members';
import { asObject } from '@/lib/api/read';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { dialog } from '@/platform/dialog';
import { FlatList } from '@/platform/flatList';
import { navigation } from '@/platform/navigation';
import { MemberRow } from './MemberRow';

export type FollowKind = 'followers' | 'following';

const KINDS = {
  followers: { title: 'Followers', empty: 'No followers yet' },
  following: { title: 'Following', empty: 'Not following anyone yet' },
};

interface Props {
  /** The list that is open, or null. */
  kind: FollowKind | null;
  /** The member whose list this is. Without it, the list of the signed-in user. */
  memberId?: string;
  onClose: () => void;
}

/** The followers of a member, or the people they follow. Tapping a row opens that person's profile. */
export function FollowListModal({ kind, memberId, onClose }: Props) {
  return (
    <BottomSheet
      visible={kind !== null}
      title={kind ? KINDS[kind].title : ''}
      closeLabel="Close people list"
      isList
      onClose={onClose}
    >
      {kind && <Followers kind={kind} memberId={memberId} onClose={onClose} />}
    </BottomSheet>
  );
}

function Followers({ kind, memberId, onClose }: Props & { kind: FollowKind }) {
  const path = memberId ? `/users/${encodeURIComponent(memberId)}/follows` : '/account/followers';
  const { value: members, error } = useLoad(`${path} ${kind}`, async (signal) =>
    normaliseMemberList(asObject(await fetchJsonAsUser(`${path}?type=${kind}`, { signal })).users),
  );
  const ownId = useSession()?.userId;
  const giveUp = useEffectEvent(() => {
    onClose();
    void dialog.tell(`Could not load ${kind}`, apiErrorMessage(error, 'Please try again.'));
  });
  useEffect(() => {
    if (error) giveUp();
  }, [error]);

  if (!members) {
    return (
      <View style={styles.waiting}>
        <Spinner size="large" />
      </View>
    );
  }
  return (
    <FlatList
      data={members}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <MemberRow
          member={item}
          label={`Open ${item.name}'s profile`}
          end={<ChevronRight size={18} color={colours.faint} />}
          onPress={() => {
            onClose();
            // In the user's own lists, their own name opens their own profile page.
            const isSelf = !memberId && item.id === ownId;
            navigation.push(isSelf ? '/profile' : `/profile/${encodeURIComponent(item.id)}`);
          }}
        />
      )}
      ListEmptyComponent={
        <View style={styles.empty}>
          <Users size={34} color={colours.faint} />
          <Text style={styles.emptyText}>{KINDS[kind].empty}</Text>
        </View>
      }
      contentContainerStyle={styles.list}
    />
  );
}

const styles = StyleSheet.create({
  waiting: { paddingVertical: 44 },
  list: { paddingHorizontal: 16, paddingBottom: 16 },
  empty: { alignItems: 'center', gap: 12, paddingVertical: 48 },
  emptyText: { color: colours.muted, fontSize: 15 },
});
