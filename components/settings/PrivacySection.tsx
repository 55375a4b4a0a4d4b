import Globe from 'lucide-react-native/icons/globe';
import Lock from 'lucide-react-native/icons/lock';
import { Choices } from '@/components/ui/Choices';
import { Notice } from '@/components/ui/Notice';
import { Rows } from '@/components/ui/Rows';
import { Section } from '@/components/ui/Section';
import { BlockedMembers } from './BlockedMembers';
import { SaveButton } from './SaveButton';
import { SectionPage } from './SectionPage';
import { useSettingsForm } from './settingsForm';
import { type Toggle, Toggles } from './Toggles';

const MODES = [
  {
    key: 'open',
    label: 'Open',
    text: 'People can find and follow you without approval.',
    choice: { isPrivate: false, discoverable: true },
  },
  {
    key: 'approval',
    label: 'Approval',
    text: 'People can find you, but you approve each follower.',
    choice: { isPrivate: true, discoverable: true },
  },
  {
    key: 'hidden',
    label: 'Hidden',
    text: 'Your profile stays out of Find People.',
    choice: { isPrivate: true, discoverable: false },
  },
];

const DEFAULTS: Toggle[] = [
  [
    'activitiesPrivateByDefault',
    'New activities private by default',
    'New recordings and imports stay visible only to you until you make them public',
  ],
  ['showOnlineStatus', 'Show online status', "Allow others to see when you're active in messages"],
];

const SHOWN_OF_YOU: Toggle[] = [
  ['findPeopleShowLocation', 'Location', 'Show your profile location in people results'],
  ['findPeopleShowBio', 'Bio', 'Show your profile bio in people results'],
  ['findPeopleShowStats', 'Activity totals', 'Show your distance and summit totals in people results'],
];

export function PrivacySection() {
  const { settings, edit, saveSection } = useSettingsForm();
  const { isPrivate, discoverable } = settings;
  const mode = MODES.find(
    ({ choice }) => choice.isPrivate === isPrivate && choice.discoverable === discoverable,
  );
  return (
    <SectionPage footer={<SaveButton spoken="Save privacy changes" onPress={() => saveSection('privacy')} />}>
      <Section title="Who can find and follow you">
        <Rows>
          <Choices
            question="Who can find and follow you"
            options={MODES}
            chosen={mode?.key ?? null}
            onChoose={(key) => edit(MODES.find((each) => each.key === key)!.choice)}
          />
        </Rows>
        <Toggles rows={DEFAULTS} />
        <Notice
          Icon={isPrivate ? Lock : Globe}
          text={
            isPrivate
              ? 'Your account is private. Only approved followers can view your profile and activity feed.'
              : 'Your account is public. Anyone can view your profile and activity feed.'
          }
        />
      </Section>
      {discoverable && (
        <Section title="What appears in Find People">
          <Toggles rows={SHOWN_OF_YOU} />
        </Section>
      )}
      <BlockedMembers />
    </SectionPage>
  );
}
