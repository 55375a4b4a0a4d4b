import LogOut from 'lucide-react-native/icons/log-out';
import Plus from 'lucide-react-native/icons/plus';
import Shield from 'lucide-react-native/icons/shield';
import Trash from 'lucide-react-native/icons/trash-2';
import UserMinus from 'lucide-react-native/icons/user-minus';
import { StyleSheet, View } from 'react-native';
import { MemberPicker } from '@/components/people/MemberPicker';
import { MemberRow } from '@/components/people/MemberRow';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { Notice } from '@/components/ui/Notice';
import { Section } from '@/components/ui/Section';
import { Spinner } from '@/components/ui/Spinner';
import { apiErrorMessage } from '@/lib/api/client';
import type { MemberSummary } from '@/lib/api/members';
import { MAX_MEMBERS } from '@/lib/messages/groups';
import { colours } from '@/lib/ui/theme';
import type { Group } from './useGroupMembers';

interface Props {
  group: Group;
  currentUserId: string;
}

/** The members of a group, with the buttons that only admins see. */
export function GroupMembersTab({ group, currentUserId }: Props) {
  const { people, error, reload, running, run } = group;
  if (!people) {
    if (!error) return <Spinner label="Loading group members" />;
    const message = apiErrorMessage(error, 'Group members could not be loaded.');
    const action = { label: 'Try again', spoken: 'Try loading group members again', onPress: reload };
    return <Notice kind="error" text={message} action={action} />;
  }
  const { members, isAdmin } = people;
  const isBusy = running !== null;
  const runningId =
    running && 'member' in running ? running.member.id : running?.kind === 'leave' ? currentUserId : null;
  return (
    <View style={styles.tab}>
      <View>
        {members.map((member) => (
          <MemberRow
            key={member.id}
            member={member.id === currentUserId ? { ...member, name: `${member.name} (you)` } : member}
            detail={member.isCreator ? 'Creator · Admin' : member.isAdmin ? 'Admin' : 'Member'}
            avatarSize={38}
            end={
              member.id === runningId ? (
                <Spinner isIcon colour={colours.leaf} />
              ) : (
                isAdmin &&
                member.id !== currentUserId &&
                !member.isCreator && <MemberButtons member={member} disabled={isBusy} run={run} />
              )
            }
          />
        ))}
      </View>
      {isAdmin && members.length < MAX_MEMBERS && (
        <Section isField title="Add a member">
          <MemberPicker
            texts={{ label: 'Search people to add', failure: 'Member search is unavailable.' }}
            without={members.map(({ id }) => id)}
            clearsOnPick
            disabled={isBusy}
            rowLabel={(name) => `Add ${name} to group`}
            rowEnd={() => <Plus size={20} color={colours.leaf} />}
            onPick={(member) => run({ kind: 'add', member })}
          />
        </Section>
      )}
      <Button
        kind="danger"
        Icon={LogOut}
        label={running?.kind === 'leave' ? 'Leaving…' : 'Leave group'}
        spoken="Leave group"
        disabled={isBusy}
        onPress={() => run({ kind: 'leave' })}
      />
      {isAdmin && (
        <Button
          kind="danger"
          Icon={Trash}
          label={running?.kind === 'delete' ? 'Deleting…' : 'Delete group for everyone'}
          spoken="Delete group for everyone"
          disabled={isBusy}
          onPress={() => run({ kind: 'delete' })}
        />
      )}
    </View>
  );
}

interface MemberButtonsProps {
  member: MemberSummary;
  disabled: boolean;
  run: Group['run'];
}

const MemberButtons = ({ member, disabled, run }: MemberButtonsProps) => (
  <View style={styles.buttons}>
    <IconButton
      Icon={Shield}
      label={member.isAdmin ? `Remove ${member.name} as admin` : `Make ${member.name} an admin`}
      colour={member.isAdmin ? colours.leaf : colours.muted}
      isFilled={member.isAdmin}
      isOn={member.isAdmin}
      disabled={disabled}
      onPress={() => run({ kind: 'admin', member })}
    />
    <IconButton
      Icon={UserMinus}
      label={`Remove ${member.name} from group`}
      colour={colours.error}
      disabled={disabled}
      onPress={() => run({ kind: 'remove', member })}
    />
  </View>
);

const styles = StyleSheet.create({
  tab: { gap: 16 },
  buttons: { flexDirection: 'row' },
});
