import { Spinner } from '@/components/ui/Spinner';

/** Shown instead of a screen until the app knows whether somebody is signed in. */
export const SessionLoading = () => <Spinner fills size="small" label="Checking sign-in" />;
