import { useLocalSearchParams } from 'expo-router';
import Footprints from 'lucide-react-native/icons/footprints';
import Mountain from 'lucide-react-native/icons/mountain';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import Zap from 'lucide-react-native/icons/zap';
import { StyleSheet } from 'react-native';
import { FormScroll } from '@/components/ui/FormScroll';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { Text } from '@/components/ui/Text';
import { type ChallengeKind, challengesOf, loadChallengeTotals } from '@/lib/account/challenges';
import { firstParam } from '@/lib/navigation/params';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { ChallengesSummary } from './ChallengesSummary';
import { MilestoneSection } from './MilestoneSection';

const SECTIONS = [
  ['distance', Footprints, colours.sky],
  ['ascent', TrendingUp, colours.lime],
  ['activities', Zap, colours.leaf],
  ['summits', Mountain, colours.warning],
] as const satisfies [ChallengeKind, ...unknown[]][];

/** A walker's progress on four ladders of milestones. Without a `userId`, the signed-in user's. */
export function ChallengesScreen() {
  const params = useLocalSearchParams();
  const [id, name] = [firstParam(params.userId), firstParam(params.name) || 'This walker'];
  const walker = id ? { id, name } : null;
  const load = useLoad(`${id} ${name}`, (signal) => loadChallengeTotals(walker, signal), {
    reloadOnFocus: () => true,
  });
  return (
    <LoadedPage
      load={load}
      failure="Your challenges could not be loaded."
      header={
        <PageHeader
          title={walker ? `${name}'s Challenges` : 'Your Challenges'}
          subtitle="Achievements"
          onBack={() => navigation.back('/')}
        />
      }
    >
      {(totals) => {
        const challenges = challengesOf(totals);
        return (
          <FormScroll contentContainerStyle={styles.content}>
            <Text style={styles.intro}>
              Every km walked, every metre climbed, every summit reached — it all counts.
            </Text>
            <ChallengesSummary totals={totals} challenges={challenges} walkerName={walker?.name} />
            {SECTIONS.map(([kind, Icon, colour]) => (
              <MilestoneSection key={kind} challenge={challenges[kind]} Icon={Icon} colour={colour} />
            ))}
          </FormScroll>
        );
      }}
    </LoadedPage>
  );
}

const styles = StyleSheet.create({
  content: { gap: 16, padding: 16, paddingBottom: 32 },
  intro: { color: colours.muted, fontSize: 15, lineHeight: 22 },
});
