import { useLocalSearchParams, useRouter } from 'expo-router';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { type ComponentType, useState } from 'react';
import { Button } from '@/components/ui/Button';
import { FullScreenNotice } from '@/components/ui/FullScreenNotice';
import { PageHeader } from '@/components/ui/PageHeader';
import { Spinner } from '@/components/ui/Spinner';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { apiErrorMessage } from '@/lib/api/client';
import { firstParam } from '@/lib/navigation/params';
import { colours } from '@/lib/ui/theme';
import { useBackKey } from '@/platform/backKey';
import { navigation } from '@/platform/navigation';
import { AccountSection } from './AccountSection';
import { ActivitySection } from './ActivitySection';
import { ConnectedSection } from './ConnectedSection';
import { DangerSection } from './DangerSection';
import { DataSection } from './DataSection';
import { InviteSection } from './InviteSection';
import { NotificationsSection } from './NotificationsSection';
import { PhysicalSection } from './PhysicalSection';
import { PrivacySection } from './PrivacySection';
import { ProfileSection } from './ProfileSection';
import { SecuritySection } from './SecuritySection';
import { SettingsMenu } from './SettingsMenu';
import { SETTINGS_SECTIONS, type SettingsSectionKey, sectionNamed } from './sections';
import { SettingsFormContext, useNewSettingsForm } from './settingsForm';
import { ZonesSection } from './ZonesSection';

const VIEWS: Record<SettingsSectionKey, ComponentType> = {
  account: AccountSection,
  security: SecuritySection,
  profile: ProfileSection,
  physical: PhysicalSection,
  invite: InviteSection,
  notifications: NotificationsSection,
  activity: ActivitySection,
  connected: ConnectedSection,
  privacy: PrivacySection,
  zones: ZonesSection,
  data: DataSection,
  danger: DangerSection,
};

const leave = () => navigation.backTo('/profile');

export function SettingsContent() {
  const { activeSection, open } = useOpenSection();
  const { form, error, reload } = useNewSettingsForm(open);
  useBackKey(() => {
    if (activeSection) open(null);
    else leave();
    return true;
  });

  if (!form && error) return <Failure error={error} onRetry={reload} />;
  return (
    <>
      <TopoBackground />
      {form ? (
        <SettingsFormContext value={form}>
          {activeSection ? (
            <OpenSection section={activeSection} onBack={() => open(null)} />
          ) : (
            <SettingsMenu onBack={leave} />
          )}
        </SettingsFormContext>
      ) : (
        <Spinner fills label="Loading your settings" />
      )}
    </>
  );
}

/**
 * The open section. Another screen can choose it with the `open` parameter. Closing the section clears the
 * parameter, otherwise the section would open again when the user returns.
 */
function useOpenSection() {
  const router = useRouter();
  const named = firstParam(useLocalSearchParams().open);
  const [before, setBefore] = useState(named);
  const [activeSection, setActiveSection] = useState(() => sectionNamed(named));
  if (named !== before) {
    setBefore(named);
    setActiveSection(sectionNamed(named) ?? activeSection);
  }
  return {
    activeSection,
    open(next: SettingsSectionKey | null) {
      if (!next && named) router.setParams({ open: '' });
      setActiveSection(next);
    },
  };
}

function OpenSection({ section, onBack }: { section: SettingsSectionKey; onBack: () => void }) {
  const View = VIEWS[section];
  return (
    <>
      <PageHeader
        title={SETTINGS_SECTIONS.get(section)!.label}
        backLabel="Back to settings"
        onBack={onBack}
      />
      <View />
    </>
  );
}

function Failure({ error, onRetry }: { error: unknown; onRetry: () => void }) {
  return (
    <FullScreenNotice
      backdrop={<TopoBackground />}
      icon={<TriangleAlert size={30} color={colours.warning} />}
      title="Settings did not load"
      message={apiErrorMessage(error, 'Your account settings could not be loaded.')}
    >
      <Button label="Try Again" spoken="Try loading account settings again" onPress={onRetry} />
      <Button kind="quiet" label="Back" spoken="Go back" onPress={leave} />
    </FullScreenNotice>
  );
}
