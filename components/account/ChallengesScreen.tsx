import { useLocalSearchParams } from 'expo-router';
import Footprints from 'lucide-react-native/icons/footprints';
import Mountain from 'lucide-react-native/icons/mountain';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import Trophy from 'lucide-react-native/icons/trophy';
import Zap from 'lucide-react-native/icons/zap';
import { StyleSheet, View } from 'react-native';
import { FormScroll } from '@/components/ui/FormScroll';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { Text } from '@/components/ui/Text';
import { type ChallengeKind, challengesOf, loadChallengeTotals } from '@/lib/account/challenges';
import { firstParam } from '@/lib/navigation/params';
import { withOpacity } from '@/lib/ui/colour';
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
      header={<PageHeader title="" onBack={() => navigation.back('/')} />}
    >
      {(totals) => {
        const challenges = challengesOf(totals);
        return (
          <FormScroll contentContainerStyle={styles.content}>
            <View style={styles.top}>
              <View style={styles.pill}>
                <Trophy size={14} color={colours.warning} />
                <Text maxFontSizeMultiplier={1.2} style={styles.pillText}>
                  Achievements
                </Text>
              </View>
              <Text
                role="heading"
                aria-level={1}
                numberOfLines={2}
                maxFontSizeMultiplier={1.3}
                style={styles.title}
              >
                {walker ? `${name}'s Challenges` : 'Your Challenges'}
              </Text>
              <Text style={styles.intro}>
                Every km walked, every metre climbed, every summit reached — it all counts.
              </Text>
            </View>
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
  top: { gap: 8 },
  pill: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 12,
    backgroundColor: withOpacity(colours.warning, 0.14),
  },
  pillText: {
    color: colours.warning,
    fontSize: 12,
    fontWeight: '800',
    letterSpacing: 1,
    textTransform: 'uppercase',
  },
  title: { color: colours.text, fontSize: 28, lineHeight: 34, fontWeight: '900', letterSpacing: -0.5 },
  intro: { color: colours.muted, fontSize: 15, lineHeight: 22 },
});
