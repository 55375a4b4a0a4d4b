import { useEffect } from 'react';
import { useStore } from 'zustand';
import { refreshSession, sessionStore } from './currentSession';

/** Who is signed in: null for nobody, undefined while it isn't known. */
export function useSession() {
  const { session } = useStore(sessionStore);
  useEffect(() => {
    if (session === undefined) void refreshSession();
  }, [session]);
  return session;
}
