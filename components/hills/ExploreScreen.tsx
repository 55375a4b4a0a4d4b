import BookOpen from 'lucide-react-native/icons/book-open';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import CloudSun from 'lucide-react-native/icons/cloud-sun';
import Compass from 'lucide-react-native/icons/compass';
import Ruler from 'lucide-react-native/icons/ruler';
import Users from 'lucide-react-native/icons/users';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { IconTile } from '@/components/ui/IconTile';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Press } from '@/components/ui/Press';
import { ScreenHeader } from '@/components/ui/ScreenHeader';
import { Spinner } from '@/components/ui/Spinner';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { summitChanges } from '@/lib/changes/summitLogged';
import { type ClassificationSummary, loadListLibrary } from '@/lib/hills/listLibrary';
import { CHARCOAL_BORDER, CHARCOAL_CARD, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { RefreshControl } from '@/platform/refreshControl';
import { ClassificationIcon } from './ClassificationIcon';
import { ProgressCards, ProgressCardsPlaceholder } from './ProgressCards';

const DISCOVER = [
  ['Guides', 'Walk guides for every level and region', '/guides', BookOpen, '#fbbf24'],
  ['Regions', 'Browse every supported walking region', '/regions', Compass, '#60a5fa'],
  ['Find Walkers', 'Discover the Scarrowden community', '/find-walkers', Users, '#f472b6'],
  ['Weather', 'Check detailed mountain conditions', '/weather', CloudSun, '#38bdf8'],
] as const;

const ICONS_SHOWN = 5;

const openList = ({ slug }: ClassificationSummary) =>
  navigation.push(`/classification/${encodeURIComponent(slug)}?from=explore&backLabel=Explore`);

export function ExploreScreen() {
  const { value, error, isLoading, reload } = useLoad('lists', loadListLibrary, {
    outdatedBy: summitChanges,
    retries: 'never',
  });
  const begun = value?.filter(({ baggedFells }) => baggedFells > 0) ?? [];
  return (
    <FontScaleLimit value={1.5}>
      <ScreenHeader title="Explore" showMessages showNotifications />
      <ScrollView
        contentContainerStyle={styles.page}
        refreshControl={
          <RefreshControl
            refreshing={isLoading && value !== undefined}
            onRefresh={reload}
            tintColor={colours.leaf}
          />
        }
      >
        {error !== undefined && (
          <LoadFailureState
            compact
            message={apiErrorMessage(error, 'Classifications could not be loaded.')}
            onRetry={reload}
          />
        )}
        {(begun.length > 0 || (!value && !error)) && (
          <Group label="Your progress">
            {value ? <ProgressCards lists={begun} onOpen={openList} /> : <ProgressCardsPlaceholder />}
          </Group>
        )}
        <Group label="Explore">
          <FellsCard lists={value} hasFailed={error !== undefined} />
        </Group>
        <Group label="Discover">
          <View style={styles.grid}>
            {DISCOVER.map(([label, text, route, Icon, colour]) => (
              <Press
                key={label}
                aria-label={`${label}, ${text}`}
                onPress={() => navigation.push(route)}
                style={[styles.card, styles.half]}
              >
                <View style={styles.line}>
                  <IconTile Icon={Icon} colour={colour} size={40} />
                  <ChevronRight size={18} color={colour} />
                </View>
                <Text look="title">{label}</Text>
                <Text look="note">{text}</Text>
              </Press>
            ))}
          </View>
        </Group>
        <Group label="Trail tools">
          <Press
            aria-label="Unit Converter, convert distance, elevation, speed, weight and temperature"
            onPress={() => navigation.push('/converter')}
            style={[styles.card, styles.row]}
          >
            <IconTile Icon={Ruler} colour={colours.leaf} size={40} />
            <View style={styles.texts}>
              <Text look="title">Unit Converter</Text>
              <Text look="note">Distance, elevation, speed, weight and temperature</Text>
            </View>
            <ChevronRight size={18} color={colours.muted} />
          </Press>
        </Group>
      </ScrollView>
    </FontScaleLimit>
  );
}

function Group({ label, children }: { label: string; children: ReactNode }) {
  return (
    <View style={styles.group}>
      <Text role="heading" maxFontSizeMultiplier={1.3} style={styles.label}>
        {label}
      </Text>
      {children}
    </View>
  );
}

function FellsCard({ lists, hasFailed }: { lists?: ClassificationSummary[]; hasFailed: boolean }) {
  const count = lists?.length ?? 0;
  const [text, spoken] = hasFailed
    ? ['Your classifications are temporarily unavailable', 'classifications temporarily unavailable']
    : lists
      ? [
          `Browse ${count} classifications · Wainwrights, Munros, Fellrangers and more`,
          `browse ${count} classifications`,
        ]
      : ['Loading classifications…', 'loading classifications'];
  return (
    <Press
      aria-label={`Explore Fells, ${spoken}`}
      onPress={() => navigation.push('/fells')}
      style={styles.card}
    >
      {(lists || !hasFailed) && (
        <View style={styles.icons}>
          {!lists && <Spinner />}
          {lists?.slice(0, ICONS_SHOWN).map(({ id, slug }) => (
            <ClassificationIcon key={id} classification={slug} size={40} />
          ))}
          {count > ICONS_SHOWN && <Text style={styles.others}>+{count - ICONS_SHOWN}</Text>}
        </View>
      )}
      <View style={styles.row}>
        <View style={styles.texts}>
          <Text maxFontSizeMultiplier={1.4} style={styles.hero}>
            Explore Fells
          </Text>
          <Text look="note" style={!lists && !hasFailed && styles.twoLines}>
            {text}
          </Text>
        </View>
        <ChevronRight size={22} color={colours.leaf} />
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  page: { gap: 24, padding: 16, paddingBottom: 40 },
  group: { gap: 10 },
  label: {
    color: colours.muted,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 1.2,
    textTransform: 'uppercase',
  },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  half: { flexBasis: '45%', flexGrow: 1 },
  card: {
    gap: 8,
    padding: 16,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  texts: { flex: 1, gap: 2 },
  /** Reserves the height of the text that replaces "Loading…", so that the page doesn't jump. */
  twoLines: { minHeight: 40 },
  icons: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 4 },
  others: {
    minWidth: 44,
    paddingHorizontal: 8,
    paddingVertical: 10,
    borderRadius: 12,
    color: colours.soft,
    backgroundColor: CHARCOAL_ELEVATED,
    fontSize: 15,
    fontWeight: '700',
    textAlign: 'center',
  },
  hero: { color: colours.text, fontSize: 24, fontWeight: '800', letterSpacing: -0.4 },
});
