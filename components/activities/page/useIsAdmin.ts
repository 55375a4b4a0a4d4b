import { useEffect, useState } from 'react';
import { resolveLiveRecordingRole } from '@/lib/session/liveRecordingRole';
import { useSession } from '@/lib/session/useSession';

/** Whether the user is an administrator: first as stored on the phone, then as the service answers. */
export function useIsAdmin(): boolean {
  const session = useSession();
  const [confirmed, setConfirmed] = useState<{ token: string; isAdmin: boolean } | null>(null);
  const { token, role } = session ?? {};
  useEffect(() => {
    if (!token) return;
    let isCurrent = true;
    void resolveLiveRecordingRole(token, role).then((answer) => {
      if (isCurrent) setConfirmed({ token, isAdmin: answer === 'admin' });
    });
    return () => {
      isCurrent = false;
    };
  }, [token, role]);
  return confirmed && confirmed.token === token ? confirmed.isAdmin : role === 'admin';
}
