import Bell from 'lucide-react-native/icons/bell';
import { Notice } from '@/components/ui/Notice';
import { Section } from '@/components/ui/Section';
import { PushBanner } from './PushBanner';
import { SaveButton } from './SaveButton';
import { SectionPage } from './SectionPage';
import { useSettingsForm } from './settingsForm';
import { type Toggle, Toggles } from './Toggles';

const PUSH: Toggle[] = [
  ['pushFollowers', 'New followers & requests', 'When someone follows you or requests to follow'],
  ['pushComments', 'Comments on your activities', 'When someone leaves a comment on an activity'],
  ['pushLikes', 'Likes on your activities', 'When someone likes one of your activities'],
  ['pushMessages', 'New messages', 'When you receive a new direct message'],
  ['pushRouteReady', 'Route ready on phone', 'When you save or send a planned route to your phone'],
];

const EMAIL: Toggle[] = [
  ['emailFollowers', 'New followers', 'Sent when someone starts following you'],
  ['emailComments', 'Comments', 'When someone comments on one of your activities'],
  ['emailLikes', 'Likes', 'When someone likes one of your activities'],
  ['emailMessages', 'New messages', "Sent when you receive a message and haven't been active recently"],
];

export function NotificationsSection() {
  const { saveSection } = useSettingsForm();
  return (
    <SectionPage
      footer={<SaveButton spoken="Save notification changes" onPress={() => saveSection('notifications')} />}
    >
      <PushBanner />
      <Section title="In-app & push">
        <Toggles rows={PUSH} />
      </Section>
      <Section title="Email">
        <Toggles rows={EMAIL} />
        <Notice
          Icon={Bell}
          text="Email notifications are batched to avoid inbox clutter — you won't get an email for every individual action."
        />
      </Section>
    </SectionPage>
  );
}
