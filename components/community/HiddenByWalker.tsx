import Lock from 'lucide-react-native/icons/lock';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { navigation } from '@/platform/navigation';

/** A page that its walker keeps to themselves. */
export const HiddenByWalker = (texts: { title: string; text?: string }) => (
  <EmptyState
    Icon={Lock}
    {...texts}
    button={
      <Button kind="outline" label="Go back" spoken="Back" onPress={() => navigation.back('/(tabs)')} />
    }
  />
);
