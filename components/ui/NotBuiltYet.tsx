import { useRouter } from 'expo-router';
import Hammer from 'lucide-react-native/icons/hammer';
import { useState } from 'react';
import { FullScreenNotice } from './FullScreenNotice';
import { PrimaryButton } from './PrimaryButton';
import { TopoBackground } from './TopoBackground';

/** Stands in for a screen that a later version brings. */
export function NotBuiltYet() {
  const router = useRouter();
  const [canGoBack] = useState(() => router.canGoBack());
  return (
    <FullScreenNotice
      backdrop={<TopoBackground />}
      icon={<Hammer size={28} color="#94a3b8" strokeWidth={1.8} />}
      title="Not built yet"
      message="This screen comes with a later version of Scarrowden."
    >
      {canGoBack && <PrimaryButton label="Go back" onPress={() => router.back()} />}
    </FullScreenNotice>
  );
}
