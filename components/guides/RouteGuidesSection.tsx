import ChevronRight from 'lucide-react-native/icons/chevron-right';
import MapPin from 'lucide-react-native/icons/map-pin';
import Ruler from 'lucide-react-native/icons/ruler';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { StyleSheet, View } from 'react-native';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { apiErrorMessage, apiJson } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { normaliseRouteGuides, type RouteGuideCard } from '@/lib/guides/indexRecords';
import { createLoad } from '@/lib/ui/load';
import { colours } from '@/lib/ui/theme';
import { useKeptLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { GuideCard } from './GuideCard';
import { NoGuides } from './NoGuides';
import { ShowMore, useShown } from './ShowMore';

export const createRouteGuides = () =>
  createLoad({
    load: async (signal) =>
      normaliseRouteGuides(
        asObject(await apiJson('/guide-routes', { signal, redirectOnUnauthorized: false })).routes,
      ),
  });

export function RouteGuidesSection({ guides }: { guides: ReturnType<typeof createRouteGuides> }) {
  const { value, error, reload } = useKeptLoad(guides);
  const { count, more } = useShown(12, '');
  if (error) {
    return (
      <LoadFailureState
        compact
        message={apiErrorMessage(error, 'Route guides could not be loaded.')}
        onRetry={reload}
        retrySpoken="Try loading guides again"
      />
    );
  }
  if (!value) return <Spinner fills />;
  if (value.length === 0) return <NoGuides text="No route guides available yet." />;
  return (
    <>
      {value.slice(0, count).map((guide) => (
        <GuideCard
          key={guide.slug}
          image={guide.heroImage}
          imageLabel={`${guide.name} route guide`}
          title={guide.name}
          badge={guide.grade}
          badgeColour={guide.gradeColor ?? colours.error}
          foot={<Facts guide={guide} />}
          spoken={`Open ${guide.name} route guide`}
          onPress={() => navigation.push(`/guides/routes/${encodeURIComponent(guide.slug)}`)}
        />
      ))}
      {value.length > count && <ShowMore label="Show more route guides" onPress={more} />}
    </>
  );
}

function Facts({ guide }: { guide: RouteGuideCard }) {
  const facts = [
    { Icon: MapPin, text: guide.region },
    { Icon: Ruler, text: guide.distanceLabel },
    { Icon: TrendingUp, text: guide.ascentLabel },
  ];
  return (
    <View style={styles.facts}>
      {facts.map(
        ({ Icon, text }) =>
          text && (
            <View key={text} style={styles.fact}>
              <Icon size={15} color={guide.accentColor} />
              <Text style={styles.text}>{text}</Text>
            </View>
          ),
      )}
      <View style={[styles.fact, styles.view]}>
        <Text style={[styles.text, { color: guide.accentColor }]}>View guide</Text>
        <ChevronRight size={16} color={guide.accentColor} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  facts: { flexDirection: 'row', flexWrap: 'wrap', gap: 14 },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  view: { marginLeft: 'auto' },
  text: { color: colours.soft, fontSize: 14 },
});
