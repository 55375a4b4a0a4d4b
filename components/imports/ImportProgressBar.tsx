import { usePathname } from 'expo-router';
import { type ComponentType, useEffect, useState } from 'react';
import { readSessionToken } from '@/lib/storage/accountKeys';

const SIGN_IN_PATHS = ['/login', '/signup', '/auth/google'];

const loadBanner = async () => (await import('./ImportBanner')).ImportBanner;

/**
 * Shows the signed-in user's running imports on every screen, except while signing in. Each sign-in mounts a
 * new banner, so that nothing of one account reaches the next. Its code loads only when it is first needed.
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
    // The app works without the banner. The next sign-in or start tries to load it again.
    load().catch(() => {});
  }, [isSigningIn]);

  return Banner && !isSigningIn ? <Banner /> : null;
}
