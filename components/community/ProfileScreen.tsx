import type { LucideIcon } from 'lucide-react-native';
import Award from 'lucide-react-native/icons/award';
import BookMarked from 'lucide-react-native/icons/book-marked';
import Bug from 'lucide-react-native/icons/bug';
import CloudSun from 'lucide-react-native/icons/cloud-sun';
import ImageIcon from 'lucide-react-native/icons/image';
import Settings from 'lucide-react-native/icons/settings';
import Trophy from 'lucide-react-native/icons/trophy';
import Users from 'lucide-react-native/icons/users';
import Zap from 'lucide-react-native/icons/zap';
import { ScrollView, StyleSheet, View } from 'react-native';
import { OwnProfileCard } from '@/components/account/OwnProfileCard';
import { SignOutRow, useSignOut } from '@/components/session/SignOutRow';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { MenuRow } from '@/components/ui/MenuRow';
import { Press } from '@/components/ui/Press';
import { ScreenHeader } from '@/components/ui/ScreenHeader';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import { loadProfileSummary } from '@/lib/account/ownProfile';
import { SUMMARY_OUTDATED_BY } from '@/lib/account/summary';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { RefreshControl } from '@/platform/refreshControl';

const TILES = [
  { label: 'Summit Log', Icon: Trophy, colour: colours.warning, route: '/account/hills?from=profile' },
  { label: 'Challenges', Icon: Award, colour: colours.orange, route: '/challenges' },
  { label: 'GPX Library', Icon: BookMarked, colour: colours.violet, route: '/account/gpx?from=profile' },
  { label: 'Activity Stats', Icon: Zap, colour: colours.mint, route: '/account/activity?from=profile' },
  { label: 'Memories', Icon: ImageIcon, colour: colours.pink, route: '/account/memories?from=profile' },
];

const MORE = [
  { label: 'Account Settings', Icon: Settings, route: '/settings' },
  { label: 'Report a bug', Icon: Bug, route: '/bug-report?from=profile' },
  { label: 'Weather', Icon: CloudSun, route: '/weather' },
  { label: 'Find Walkers', Icon: Users, route: '/find-walkers' },
];

/** The user's own profile, with links to everything in their account. */
export function ProfileScreen() {
  const load = useLoad('own profile', loadProfileSummary, { outdatedBy: SUMMARY_OUTDATED_BY });
  const leaving = useSignOut();
  return (
    <LoadedPage
      load={load}
      failureTitle="Could not load profile"
      failure="Scarrowden could not connect. Check your connection and try again."
      retryLabel="Retry"
      header={<ScreenHeader title="Profile" showNotifications />}
    >
      {(summary) => (
        <ScrollView
          contentContainerStyle={styles.page}
          refreshControl={
            <RefreshControl refreshing={load.isLoading} onRefresh={load.reload} tintColor={colours.leaf} />
          }
        >
          <OwnProfileCard summary={summary} isProfilePage />
          <Section title="Quick Access">
            <View style={styles.tiles}>
              {TILES.map((tile) => (
                <Tile key={tile.label} {...tile} />
              ))}
            </View>
          </Section>
          <Section title="More">
            <View style={styles.more}>
              {MORE.map(({ label, Icon, route }) => (
                <MenuRow
                  key={label}
                  Icon={Icon}
                  colour={colours.muted}
                  label={label}
                  onPress={() => navigation.push(route)}
                />
              ))}
              <SignOutRow leaving={leaving} />
            </View>
          </Section>
        </ScrollView>
      )}
    </LoadedPage>
  );
}

interface TileProps {
  label: string;
  Icon: LucideIcon;
  colour: string;
  route: string;
}

const Tile = ({ label, Icon, colour, route }: TileProps) => (
  <Press
    aria-label={label}
    onPress={() => navigation.push(route)}
    style={[
      styles.tile,
      { backgroundColor: withOpacity(colour, 0.12), borderColor: withOpacity(colour, 0.25) },
    ]}
  >
    <Icon size={22} color={colour} />
    <Text maxFontSizeMultiplier={1.25} style={[styles.tileLabel, { color: colour }]}>
      {label}
    </Text>
  </Press>
);

const styles = StyleSheet.create({
  page: { gap: 22, padding: 16, paddingBottom: 32 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  tile: {
    flexGrow: 1,
    width: '30%',
    minHeight: 84,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 7,
    padding: 8,
    borderRadius: 16,
    borderWidth: 1,
  },
  tileLabel: { fontSize: 11, fontWeight: '700', textAlign: 'center', textTransform: 'uppercase' },
  more: { paddingHorizontal: 14, paddingVertical: 4, borderRadius: 18, backgroundColor: CHARCOAL_CARD },
});
