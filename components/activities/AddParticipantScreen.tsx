import { useLocalSearchParams } from 'expo-router';
import Check from 'lucide-react-native/icons/check';
import UserPlus from 'lucide-react-native/icons/user-plus';
import Users from 'lucide-react-native/icons/users';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { avatarColor } from '@/components/people/avatarColor';
import { MemberRow } from '@/components/people/MemberRow';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { invite } from '@/lib/activities/participants';
import { activityPath } from '@/lib/activities/requests';
import { ApiError, isTemporaryError } from '@/lib/api/errors';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { type MemberSummary, normaliseMemberList } from '@/lib/api/members';
import { asObject } from '@/lib/api/read';
import { firstParam } from '@/lib/navigation/params';
import { activityAuthReturnRoute } from '@/lib/navigation/returnRoutes';
import { openSignIn } from '@/lib/navigation/signIn';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { navigation } from '@/platform/navigation';
import { SignInRequiredState } from './SignInRequiredState';

const REFUSED = 'They may already have a pending invitation or be a participant.';

/** Lets the user invite people whom they follow to an activity. */
export function AddParticipantScreen() {
  const id = firstParam(useLocalSearchParams().id).trim().slice(0, 500);
  const session = useSession();
  const header = (
    <PageHeader
      title="Invite Participant"
      subtitle="They can accept or decline your activity invitation"
      onBack={() => navigation.back(id ? activityPath(id) : '/(tabs)/mytrails')}
      backLabel="Back to activity"
    />
  );
  if (session !== null) return <People activityId={id} header={header} />;
  return (
    <>
      {header}
      <SignInRequiredState
        title="Sign in to invite someone"
        message="Sign in again and Scarrowden will bring you straight back to this activity."
        onSignIn={() => openSignIn(activityAuthReturnRoute(id, 'add-participant'))}
      />
    </>
  );
}

function People({ activityId, header }: { activityId: string; header: React.ReactElement }) {
  const load = useLoad('following', async (signal) =>
    normaliseMemberList(
      asObject(await fetchJsonAsUser('/account/followers?type=following', { signal })).users,
    ),
  );
  return (
    <LoadedPage
      header={header}
      load={load}
      failure={{
        always: 'Your following list could not be loaded. Check your connection and try again.',
      }}
    >
      {(people) => (
        <FlatList
          data={people}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => <Person person={item} activityId={activityId} />}
          ListEmptyComponent={
            <EmptyState
              Icon={Users}
              title="No one to add yet"
              text="Follow other walkers first, then you can invite them to join your activities."
              button={<Button label="Find walkers" onPress={() => navigation.push('/find-walkers')} />}
            />
          }
          contentContainerStyle={styles.list}
        />
      )}
    </LoadedPage>
  );
}

function Person({ person, activityId }: { person: MemberSummary; activityId: string }) {
  const [isInvited, setInvited] = useState(false);
  const [keys] = useState(createIdempotencyKeys);
  const inviting = useAction(
    async () => {
      await invite(activityId, person.id, keys).catch((error: unknown) => {
        const hasSignedOut = error instanceof ApiError && error.status === 401;
        throw hasSignedOut || isTemporaryError(error) ? error : new Error(REFUSED);
      });
      setInvited(true);
    },
    { failure: { title: 'Invitation not sent', message: 'Something went wrong. Please try again.' } },
  );
  return (
    <MemberRow
      member={person}
      avatarSize={48}
      avatarColour={avatarColor(person.id)}
      end={
        <Button
          size="small"
          kind={isInvited ? 'quiet' : 'outline'}
          colour={colours.leaf}
          Icon={isInvited ? Check : UserPlus}
          label={isInvited ? 'Invited' : inviting.isBusy ? 'Sending…' : 'Invite'}
          spoken={isInvited ? `${person.name} has been invited` : `Invite ${person.name}`}
          isBusy={inviting.isBusy}
          isDone={isInvited}
          onPress={inviting.run}
          style={styles.button}
        />
      }
    />
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, padding: 16 },
  button: { alignSelf: 'center' },
});
