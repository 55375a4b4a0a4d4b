import { useLocalSearchParams } from 'expo-router';
import LogIn from 'lucide-react-native/icons/log-in';
import Mountain from 'lucide-react-native/icons/mountain';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { Spinner } from '@/components/ui/Spinner';
import { FontScaleLimit } from '@/components/ui/Text';
import { activityPath } from '@/lib/activities/requests';
import { ApiError, apiErrorMessage } from '@/lib/api/client';
import { firstParam } from '@/lib/navigation/params';
import { normaliseAuthReturnRoute } from '@/lib/navigation/returnRoutes';
import { openSignIn } from '@/lib/navigation/signIn';
import { useSession } from '@/lib/session/useSession';
import { navigation } from '@/platform/navigation';
import { ActivityPage } from './ActivityPage';
import { useActivityPage } from './useActivityPage';

const FONT_SCALE_LIMIT = 1.6;

/** Error statuses whose message replaces the page, even if the phone has a saved copy. */
const REFUSALS = new Map([
  [401, 'Your sign-in has expired. Please sign in again.'],
  [403, 'You do not have access to this activity.'],
  [404, 'Activity not found.'],
]);

const NO_ACTIVITY = 'Scarrowden could not load this activity. Please try again.';

const statusOf = (error: unknown) => (error instanceof ApiError ? (error.status ?? 0) : 0);
const goBack = () => navigation.back('/(tabs)/mytrails');

export function ActivityDetailScreen() {
  const id = firstParam(useLocalSearchParams().id).trim();
  return (
    <FontScaleLimit value={FONT_SCALE_LIMIT}>
      {id ? <Activity key={id} id={id} /> : <Failure text="This activity link is invalid." />}
    </FontScaleLimit>
  );
}

function Activity({ id }: { id: string }) {
  const state = useActivityPage(id);
  const isSignedIn = useSession() != null;
  const { page, error, isLoading, reload } = state;
  const status = statusOf(error);
  const refusal = REFUSALS.get(status);
  if (refusal) {
    // A signed-in owner, or somebody who follows them, may see the activity.
    const signIn = () => openSignIn(normaliseAuthReturnRoute(activityPath(id)));
    return (
      <Failure
        text={refusal}
        onRetry={status === 401 ? reload : undefined}
        onSignIn={isSignedIn ? undefined : signIn}
      />
    );
  }
  if (page) return <ActivityPage state={state} page={page} onBack={goBack} />;
  if (isLoading) return <Spinner fills label="Loading activity" />;
  const text = status ? NO_ACTIVITY : apiErrorMessage(error, 'Could not load activity.');
  return <Failure text={text} onRetry={reload} />;
}

interface FailureProps {
  text: string;
  onRetry?: () => void;
  onSignIn?: () => void;
}

function Failure({ text, onRetry, onSignIn }: FailureProps) {
  return (
    <EmptyState
      Icon={Mountain}
      title={text}
      text={onSignIn && 'It may be private. If you have access, sign in to see it.'}
      button={
        <>
          {onRetry && <Button label="Try Again" spoken="Try loading activity again" onPress={onRetry} />}
          {onSignIn && <Button Icon={LogIn} label="Sign in to continue" onPress={onSignIn} />}
          <Button kind="quiet" label="Go Back" spoken="Go back" onPress={goBack} />
        </>
      }
    />
  );
}
