import Lock from 'lucide-react-native/icons/lock';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { navigation } from '@/platform/navigation';

/** Shown in place of a page that the walker has made private. */
export const PrivatePageNotice = (texts: { title: string; text?: string }) => (
  <EmptyState
    Icon={Lock}
    {...texts}
    button={
      <Button kind="outline" label="Go back" spoken="Back" onPress={() => navigation.back('/(tabs)')} />
    }
  />
);
