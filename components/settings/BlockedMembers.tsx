import Ban from 'lucide-react-native/icons/ban';
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet } from 'react-native';
import { MemberRow } from '@/components/people/MemberRow';
import { Button } from '@/components/ui/Button';
import { Rows } from '@/components/ui/Rows';
import { Section } from '@/components/ui/Section';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { type MemberSummary, normaliseMemberList } from '@/lib/api/members';
import { asObject } from '@/lib/api/read';
import { unblockMember } from '@/lib/community/memberBlocked';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { dialog } from '@/platform/dialog';

const MESSAGE = 'Please check your connection and try again.';

export function BlockedMembers() {
  const {
    value: members,
    error,
    isLoading,
    change,
  } = useLoad(
    'blocked members',
    async (signal) =>
      normaliseMemberList(asObject(await fetchJsonAsUser('/account/blocks', { signal })).blockedMembers),
    { retries: 'never' },
  );
  const tell = useEffectEvent(() =>
    dialog.tell('Could not load blocked members', apiErrorMessage(error, MESSAGE)),
  );
  useEffect(() => {
    if (error) void tell();
  }, [error]);

  const unblock = useAction(
    async ({ id }: MemberSummary) => {
      await unblockMember(id);
      change((before) => before.filter((member) => member.id !== id));
    },
    {
      question: ({ name }) => ({
        title: `Unblock ${name}?`,
        message: 'You will be able to find and interact with each other again.',
        yes: 'Unblock',
      }),
      failure: { title: 'Could not unblock member', message: MESSAGE },
    },
  );

  return (
    <Section
      title="Blocked members"
      text="Blocked members cannot find your profile or interact with you. Unblocking does not restore previous follows."
    >
      {isLoading && <Spinner />}
      {members?.length === 0 && <Text style={styles.none}>You have not blocked anyone.</Text>}
      {members && members.length > 0 && (
        <Rows>
          {members.map((member) => (
            <MemberRow
              key={member.id}
              member={member}
              detail="Blocked"
              end={
                <Button
                  kind="outline"
                  size="small"
                  Icon={Ban}
                  label="Unblock"
                  spoken={`Unblock ${member.name}`}
                  isBusy={unblock.busyWith?.[0].id === member.id}
                  disabled={unblock.isBusy}
                  onPress={() => unblock.run(member)}
                  style={styles.unblock}
                />
              }
            />
          ))}
        </Rows>
      )}
    </Section>
  );
}

const styles = StyleSheet.create({
  none: { color: colours.soft, fontSize: 15 },
  unblock: { alignSelf: 'center' },
});
