import Navigation from 'lucide-react-native/icons/navigation';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { TourModal } from '@/components/account/TourModal';
import { Avatar } from '@/components/people/Avatar';
import { MenuRow } from '@/components/ui/MenuRow';
import { PageHeader } from '@/components/ui/PageHeader';
import { Rows } from '@/components/ui/Rows';
import { Text } from '@/components/ui/Text';
import { createTapGuard } from '@/lib/ui/tapGuard';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { SETTINGS_SECTIONS } from './sections';
import { useSettingsForm } from './settingsForm';
import { VersionFooter } from './VersionFooter';

export function SettingsMenu({ onBack }: { onBack: () => void }) {
  const { settings, openSection } = useSettingsForm();
  const [guard] = useState(createTapGuard);
  const [isTourOpen, setTourOpen] = useState(false);
  const sections = [...SETTINGS_SECTIONS].filter(([key]) => key !== 'danger');
  const danger = SETTINGS_SECTIONS.get('danger')!;
  return (
    <>
      <PageHeader title="Settings" onBack={onBack} />
      <ScrollView
        {...guard.scrollProps}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.content}
      >
        <View style={styles.person}>
          <Avatar image={settings.image} name={settings.name || 'U'} size={58} />
          <View style={styles.texts}>
            <Text numberOfLines={1} look="heading">
              {settings.name || 'Your Name'}
            </Text>
            <Text numberOfLines={2} look="quiet">
              {settings.email}
            </Text>
          </View>
        </View>
        <Rows>
          {sections.map(([key, { label, text, Icon }]) => (
            <MenuRow
              key={key}
              Icon={Icon}
              label={label}
              text={text}
              guard={guard}
              onPress={() => openSection(key)}
            />
          ))}
        </Rows>
        <Rows>
          <MenuRow
            Icon={Navigation}
            label="Take the Tour"
            spoken="Take the Scarrowden tour"
            text="A quick guide to the parts you will use most"
            guard={guard}
            onPress={() => setTourOpen(true)}
          />
        </Rows>
        <Rows style={styles.danger}>
          <MenuRow
            Icon={danger.Icon}
            colour={colours.error}
            isDanger
            hasArrow
            label={danger.label}
            text={danger.text}
            hint="Delete account or restore recently deleted activities"
            guard={guard}
            onPress={() => openSection('danger')}
          />
        </Rows>
        <VersionFooter />
      </ScrollView>
      <TourModal visible={isTourOpen} isFirstTime={false} onClose={() => setTourOpen(false)} />
    </>
  );
}

const styles = StyleSheet.create({
  content: { gap: 14, padding: 16, paddingBottom: 32 },
  person: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 14,
    borderRadius: 18,
    backgroundColor: CHARCOAL_CARD,
  },
  texts: { flex: 1, gap: 2 },
  danger: { borderWidth: 1, borderColor: 'rgba(248,113,113,0.3)' },
});
