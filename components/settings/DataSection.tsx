import Download from 'lucide-react-native/icons/download';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { SheetMessage } from '@/components/ui/SheetMessage';
import { exportAccount } from '@/lib/settings/accountExport';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { SectionPage } from './SectionPage';

export function DataSection() {
  const download = useAction(exportAccount, {
    failure: { title: 'Could not export your data', message: 'Please try again.' },
  });
  return (
    <SectionPage>
      <Card>
        <SheetMessage
          Icon={Download}
          colour={colours.leaf}
          title="Download your Scarrowden data"
          paragraphs={[
            'Your export includes account settings, routes and GPX data, summit records, privacy zones, social activity, messages and submissions. Passwords and access tokens are never included.',
          ]}
        />
        <Button
          Icon={Download}
          label={download.isBusy ? 'Preparing Export…' : 'Download My Data'}
          spoken="Download my Scarrowden data"
          isBusy={download.isBusy}
          onPress={download.run}
        />
      </Card>
    </SectionPage>
  );
}
