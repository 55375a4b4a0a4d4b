import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Link2Off from 'lucide-react-native/icons/link-2-off';
import Lock from 'lucide-react-native/icons/lock';
import Zap from 'lucide-react-native/icons/zap';
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Notice } from '@/components/ui/Notice';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { ToggleRow } from '@/components/ui/ToggleRow';
import { apiErrorMessage } from '@/lib/api/client';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { SectionPage } from './SectionPage';
import { useSettingsForm } from './settingsForm';

const LATER = ['Garmin', 'Polar', 'Apple Health'];

export function ConnectedSection() {
  const { strava } = useSettingsForm();
  const renew = useEffectEvent(strava.reload);
  useEffect(() => renew(), []);
  return (
    <SectionPage>
      <StravaCard />
      {LATER.map((name) => (
        <View key={name} style={styles.later}>
          <Card>
            <Head name={name} colour={colours.muted} text="Coming soon" />
          </Card>
        </View>
      ))}
    </SectionPage>
  );
}

function StravaCard() {
  const { strava, isPrivateByDefault, openSection } = useSettingsForm();
  const { connected, available, autoSync, autoRename, isBusy, error } = strava;
  const state = connected ? 'Connected' : available ? 'Not connected' : 'Coming soon';
  const privacy = isPrivateByDefault ? 'private' : 'public';
  return (
    <Card>
      <Head name="Strava" colour={colours.strava} text={state} isConnected={connected} isBusy={isBusy} />
      {error !== undefined && (
        <Notice
          kind="warning"
          text={apiErrorMessage(error, 'Strava settings could not be loaded.')}
          action={{
            label: 'Try again',
            spoken: 'Try loading Strava settings again',
            onPress: strava.reload,
          }}
        />
      )}
      {connected && (
        <>
          <ToggleRow
            label="Auto-import"
            text="Automatically import new Strava activities"
            isOn={autoSync}
            disabled={isBusy}
            onChange={(isOn) => strava.saveStravaSettings({ autoSync: isOn })}
          />
          <ToggleRow
            label="Auto-rename"
            text={autoRename ? 'Named by summits or start location' : 'Keep original Strava activity name'}
            isOn={autoRename}
            disabled={isBusy}
            onChange={(isOn) => strava.saveStravaSettings({ autoRename: isOn })}
          />
          <Notice
            text={
              autoRename
                ? 'Activities will be renamed based on summits or your starting location.'
                : 'Activities will keep their original Strava name when imported.'
            }
          />
          <Button
            kind="danger"
            Icon={Link2Off}
            label="Disconnect Strava"
            disabled={isBusy}
            onPress={strava.disconnect}
          />
        </>
      )}
      {!connected && available && (
        <>
          <Text look="note">Connect your Strava account to auto-import your activities into Scarrowden.</Text>
          <Button
            colour={colours.strava}
            Icon={Zap}
            label="Connect Strava"
            disabled={isBusy}
            onPress={strava.connect}
          />
        </>
      )}
      <Press
        aria-label={`Import privacy: ${privacy} by default`}
        accessibilityHint="Opens Privacy settings"
        onPress={() => openSection('privacy')}
        style={styles.privacy}
      >
        <Lock size={20} color={colours.muted} />
        <View style={styles.texts}>
          <Text look="name">Import privacy</Text>
          <Text look="note">
            Strava imports follow New activities private by default. They are currently {privacy} by default.
          </Text>
        </View>
        <ChevronRight size={19} color={colours.faint} />
      </Press>
    </Card>
  );
}

interface HeadProps {
  name: string;
  colour: string;
  text: string;
  isConnected?: boolean;
  isBusy?: boolean;
}

function Head({ name, colour, text, isConnected, isBusy }: HeadProps) {
  return (
    <View style={styles.head}>
      <View style={[styles.badge, { backgroundColor: withOpacity(colour, 0.18) }]}>
        <Text style={[styles.letter, { color: colour }]}>{name[0]}</Text>
      </View>
      <View style={styles.texts}>
        <Text look="name">{name}</Text>
        <Text look="note" style={isConnected && styles.good}>
          {text}
        </Text>
      </View>
      {isBusy && <Spinner />}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  badge: { width: 44, height: 44, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
  letter: { fontSize: 21, fontWeight: '800' },
  texts: { flex: 1, gap: 2 },
  good: { color: colours.good },
  privacy: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingTop: 6 },
  later: { opacity: 0.55 },
});
