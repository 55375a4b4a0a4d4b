import { Section } from '@/components/ui/Section';
import { Segments } from '@/components/ui/Segments';
import { SaveButton } from './SaveButton';
import { SectionPage } from './SectionPage';
import { useSettingsForm } from './settingsForm';
import { type Toggle, Toggles } from './Toggles';

const UNITS = [
  { key: 'metric', label: 'Metric (km, m)' },
  { key: 'imperial', label: 'Imperial (mi, ft)' },
] as const;

const PAGE_SECTIONS: Toggle[] = [
  ['showPreviousAttempts', 'Previous Attempts', 'Show "You\'ve done this before" section'],
  ['showPersonalRecords', 'Personal Records', 'Show personal best banners'],
  ['showAchievements', 'Achievements Unlocked', 'Summit milestones and classification firsts'],
  ['showOthersOnRoute', 'Others on this Route', 'Show who else has done the same route'],
  ['showAdvancedStats', 'Advanced Stats', 'VAM (climbing rate) and moving vs overall pace'],
  ['autoDetectCompanions', 'Detect Companions', 'Suggest people who may have completed an activity with you'],
];

export function ActivitySection() {
  const { settings, edit, saveSection } = useSettingsForm();
  return (
    <SectionPage
      footer={<SaveButton spoken="Save activity and unit changes" onPress={() => saveSection('activity')} />}
    >
      <Section title="Measurement units" text="Used in “My Activities”. Other screens use km and m.">
        <Segments
          setting="Measurement units"
          options={UNITS}
          chosen={settings.unitSystem}
          onChoose={(unitSystem) => edit({ unitSystem })}
        />
      </Section>
      <Section title="Activity page sections" text="Control what appears on your activity detail pages.">
        <Toggles rows={PAGE_SECTIONS} />
      </Section>
    </SectionPage>
  );
}
