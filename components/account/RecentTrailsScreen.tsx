import Mountain from 'lucide-react-native/icons/mountain';
import { useState } from 'react';
import { ActivityCard } from '@/components/activities/card/ActivityCard';
import { ListScreen } from '@/components/ui/ListScreen';
import { PageHeader } from '@/components/ui/PageHeader';
import { createRecentTrails } from '@/lib/account/feeds';
import { navigation } from '@/platform/navigation';

const FAILURE = 'Your activities could not be loaded. Check your connection and try again.';

export function RecentTrailsScreen() {
  const [trails] = useState(createRecentTrails);
  return (
    <ListScreen
      header={
        <PageHeader title="Recent Trails" onBack={() => navigation.back('/mytrails')} backLabel="Back" />
      }
      pages={trails}
      hasTallRows
      row={(activity) => <ActivityCard activity={activity} />}
      empty={{
        Icon: Mountain,
        title: 'No activities yet',
        text: 'Upload an activity file to get started.',
      }}
      failure={() => ({ message: FAILURE })}
    />
  );
}
