import { Spinner } from '@/components/ui/Spinner';

/** Stands in for a screen until it is known whether somebody is signed in. */
export const SessionCheck = () => <Spinner fills size="small" label="Checking sign-in" />;
