import MapPin from 'lucide-react-native/icons/map-pin';
import { Card } from '@/components/ui/Card';
import { Section } from '@/components/ui/Section';
import { TextField } from '@/components/ui/TextField';
import { SaveButton } from './SaveButton';
import { SectionPage } from './SectionPage';
import { useSettingsForm } from './settingsForm';
import { type Toggle, Toggles } from './Toggles';

const VISIBLE_SECTIONS: Toggle[] = [
  ['showStats', 'Activity Stats', 'Total km, hills, elevation etc.'],
  ['showChallengeProgress', 'Your Challenges', 'Wainwrights, Birketts and other lists'],
  ['showSummitLog', 'Summit Log', 'Your logged summits and peaks'],
  ['showGpxLibrary', 'GPX Library', 'Your saved and planned routes'],
  ['showJournals', 'Memories', 'Photos from your walks and adventures'],
  ['showPreviousAttempts', 'Previous Attempts', 'Show "You\'ve done this before" on activity pages'],
  ['showPersonalRecords', 'Personal Records', 'Show personal best banners on activity pages'],
  ['showAchievements', 'Achievements Unlocked', 'Summit milestones and round-number badges'],
  ['showOthersOnRoute', 'Route Community', 'Show who else has completed the same route'],
  ['showAdvancedStats', 'Advanced Stats', 'VAM (climbing rate) and moving vs overall pace'],
];

export function ProfileSection() {
  const { settings, edit, saveSection } = useSettingsForm();
  return (
    <SectionPage
      footer={<SaveButton spoken="Save public profile changes" onPress={() => saveSection('profile')} />}
    >
      <Card>
        <TextField
          label="Bio"
          spoken="Profile bio"
          placeholder="Tell others about yourself..."
          multiline
          maxLength={200}
          showsCount
          value={settings.bio}
          onChangeText={(bio) => edit({ bio })}
        />
        <TextField
          label="Location"
          spoken="Profile location"
          Icon={MapPin}
          placeholder="e.g. The Lake District"
          maxLength={80}
          // Only offers the town, not the street, because others see this text.
          autoComplete="postal-address-locality"
          value={settings.location}
          onChangeText={(location) => edit({ location })}
        />
      </Card>
      <Section title="Visible sections on your profile">
        <Toggles rows={VISIBLE_SECTIONS} offBadge="Hidden from others" />
      </Section>
    </SectionPage>
  );
}
