import { useLocalSearchParams } from 'expo-router';
import ShieldX from 'lucide-react-native/icons/shield-x';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SignInRequiredState } from '@/components/activities/SignInRequiredState';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { PageHeader } from '@/components/ui/PageHeader';
import { Spinner } from '@/components/ui/Spinner';
import { askEditable } from '@/lib/activities/editorSource';
import { activityPath } from '@/lib/activities/requests';
import { apiErrorMessage } from '@/lib/api/client';
import { firstParam } from '@/lib/navigation/params';
import { activityAuthReturnRoute } from '@/lib/navigation/returnRoutes';
import { openSignIn } from '@/lib/navigation/signIn';
import { useSession } from '@/lib/session/useSession';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { EditForm } from './EditForm';

const FAILURE = 'This activity could not be loaded. Please check your connection and try again.';

export function EditActivityScreen() {
  const id = firstParam(useLocalSearchParams().id).trim().slice(0, 500);
  const session = useSession();
  // What is being written outlives its session: the form asks before it is left.
  const [isBegun, setBegun] = useState(false);
  if (session && !isBegun) setBegun(true);
  const goBack = () => navigation.back(id ? activityPath(id) : '/(tabs)/mytrails');
  return (
    <>
      {session === null && !isBegun ? (
        <>
          <PageHeader title="" onBack={goBack} backLabel="Back to activity" />
          <SignInRequiredState
            title="Sign in to edit this activity"
            message="Your activity is safe. Sign in again and Scarrowden will bring you straight back here."
            onSignIn={() => openSignIn(activityAuthReturnRoute(id, 'edit'))}
          />
        </>
      ) : (
        <Editor key={id} id={id} onLeave={goBack} />
      )}
    </>
  );
}

function Editor({ id, onLeave }: { id: string; onLeave: () => void }) {
  const { value, error, reload } = useLoad(id, async (signal) => {
    if (!id) throw new Error('This activity link is invalid.');
    return askEditable(id, signal);
  });
  if (value) return <EditForm editable={value} onLeave={onLeave} />;
  return (
    <>
      <PageHeader title="Edit Activity" onBack={onLeave} backLabel="Back to activity" />
      {value === null ? (
        <EmptyState
          Icon={ShieldX}
          title="You cannot edit this activity"
          text="This activity belongs to another account. Please open an activity that you created."
          button={<Button label="Go Back" spoken="Back to activity" onPress={onLeave} />}
        />
      ) : error ? (
        <View style={styles.failure}>
          <LoadFailureState message={apiErrorMessage(error, FAILURE)} onRetry={reload} />
        </View>
      ) : (
        <Spinner fills label="Loading activity" />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  failure: { flex: 1, justifyContent: 'center', padding: 16 },
});
