import { useLocalSearchParams } from 'expo-router';
import ShieldX from 'lucide-react-native/icons/shield-x';
import { useState } from 'react';
import { SignInRequiredState } from '@/components/activities/SignInRequiredState';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { loadEditableActivity } from '@/lib/activities/editorSource';
import { activityPath } from '@/lib/activities/requests';
import { firstParam } from '@/lib/navigation/params';
import { activityAuthReturnRoute } from '@/lib/navigation/returnRoutes';
import { openSignIn } from '@/lib/navigation/signIn';
import { useSession } from '@/lib/session/useSession';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { EditForm } from './EditForm';

export function EditActivityScreen() {
  const id = firstParam(useLocalSearchParams().id).trim().slice(0, 500);
  const session = useSession();
  // Once open, the form stays even if the session ends: unsaved text must not vanish.
  const [isBegun, setBegun] = useState(false);
  if (session && !isBegun) setBegun(true);
  const goBack = () => navigation.back(id ? activityPath(id) : '/(tabs)/mytrails');
  if (session !== null || isBegun) return <Editor key={id} id={id} onLeave={goBack} />;
  return (
    <>
      <PageHeader title="" onBack={goBack} backLabel="Back to activity" />
      <SignInRequiredState
        title="Sign in to edit this activity"
        message="Your activity is safe. Sign in again and Scarrowden will bring you straight back here."
        onSignIn={() => openSignIn(activityAuthReturnRoute(id, 'edit'))}
      />
    </>
  );
}

function Editor({ id, onLeave }: { id: string; onLeave: () => void }) {
  const load = useLoad(id, async (signal) => {
    if (!id) throw new Error('This activity link is invalid.');
    return loadEditableActivity(id, signal);
  });
  if (load.value) return <EditForm editable={load.value} onLeave={onLeave} />;
  return (
    <LoadedPage
      header={<PageHeader title="Edit Activity" onBack={onLeave} backLabel="Back to activity" />}
      load={load}
      failure="This activity could not be loaded. Please check your connection and try again."
    >
      {() => (
        <EmptyState
          Icon={ShieldX}
          title="You cannot edit this activity"
          text="This activity belongs to another account. Please open an activity that you created."
          button={<Button label="Go Back" spoken="Back to activity" onPress={onLeave} />}
        />
      )}
    </LoadedPage>
  );
}
