import UserPlus from 'lucide-react-native/icons/user-plus';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { SheetMessage } from '@/components/ui/SheetMessage';
import { WEB_BASE_URL } from '@/lib/api/address';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { share } from '@/platform/share';
import { SectionPage } from './SectionPage';

export function InviteSection() {
  const invite = useAction(
    () =>
      share.text({
        title: 'Join me on Scarrowden',
        message: `Join me on Scarrowden — a place to plan adventures, record summits and remember days on the hills. ${WEB_BASE_URL}`,
        url: WEB_BASE_URL,
      }),
    { failure: { title: 'Could not open sharing', message: 'Please try again.' } },
  );
  return (
    <SectionPage>
      <Card>
        <SheetMessage
          Icon={UserPlus}
          colour={colours.leaf}
          title="Adventure is better shared"
          paragraphs={[
            'Invite your friends to discover Scarrowden, follow your adventures and help grow the community.',
          ]}
        />
        <Button
          Icon={UserPlus}
          label="Invite Your Friends"
          spoken="Invite your friends"
          isBusy={invite.isBusy}
          onPress={invite.run}
        />
      </Card>
    </SectionPage>
  );
}
