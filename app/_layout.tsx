import { prepareApp } from '@/components/navigation/startUp';

export { ErrorScreen as ErrorBoundary } from '@/components/navigation/ErrorScreen';
export { RootLayout as default } from '@/components/navigation/RootLayout';

// A screen of the root stack opened by a link has the sign-in screen behind it.
export const unstable_settings = { anchor: 'login' };

prepareApp();
