import Mountain from 'lucide-react-native/icons/mountain';
import Upload from 'lucide-react-native/icons/upload';
import { useState } from 'react';
import { ActivityCard } from '@/components/activities/card/ActivityCard';
import { Button } from '@/components/ui/Button';
import { ListScreen } from '@/components/ui/ListScreen';
import { PageHeader } from '@/components/ui/PageHeader';
import { createRecentTrails } from '@/lib/account/feeds';
import { openUploadSheet } from '@/lib/navigation/uploadSheet';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

const FAILURE = 'Your activities could not be loaded. Check your connection and try again.';

export function RecentTrailsScreen() {
  const [trails] = useState(createRecentTrails);
  return (
    <ListScreen
      header={
        <PageHeader
          icon={<Mountain size={20} color={colours.leaf} />}
          title="Recent Trails"
          onBack={() => navigation.back('/mytrails')}
          backLabel="Back"
        />
      }
      pages={trails}
      hasTallRows
      row={(activity) => <ActivityCard activity={activity} />}
      empty={{
        Icon: Mountain,
        title: 'No activities yet',
        text: 'Upload an activity file to get started.',
        button: <Button Icon={Upload} label="Upload Activity" onPress={openUploadSheet} />,
      }}
      failure={() => ({ message: FAILURE })}
    />
  );
}
