import { usePathname } from 'expo-router';
import { type ComponentType, useEffect, useState } from 'react';
import { readSessionToken } from '@/lib/storage/accountKeys';

const SIGN_IN_PATHS = ['/login', '/signup', '/auth/google'];

const loadBanner = async () => (await import('./ImportBanner')).ImportBanner;

/**
 * The imports that the service runs for the signed-in user, on every screen but those of the sign-in. The banner
 * begins anew after each sign-in, so nothing of one account reaches the next; its code loads with the first.
 */
export function ImportProgressBar() {
  const isSigningIn = SIGN_IN_PATHS.includes(usePathname());
  const [Banner, setBanner] = useState<ComponentType | null>(null);
  useEffect(() => {
    if (isSigningIn) return;
    async function load() {
      if (!(await readSessionToken())) return;
      const ImportBanner = await loadBanner();
      setBanner(() => ImportBanner);
    }
    // Without it the app goes on; the next sign-in or start tries again.
    load().catch(() => {});
  }, [isSigningIn]);

  return Banner && !isSigningIn ? <Banner /> : null;
}
