import ChevronRight from 'lucide-react-native/icons/chevron-right';
import MapPin from 'lucide-react-native/icons/map-pin';
import Ruler from 'lucide-react-native/icons/ruler';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { apiJson } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { normaliseRouteGuides, type RouteGuideCard } from '@/lib/guides/indexRecords';
import { createLoad } from '@/lib/ui/load';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { GuideCard } from './GuideCard';
import { GuideList } from './GuideList';
import { NoGuides } from './NoGuides';

export const createRouteGuides = () =>
  createLoad({
    load: async (signal) =>
      normaliseRouteGuides(
        asObject(await apiJson('/guide-routes', { signal, redirectOnUnauthorized: false })).routes,
      ),
  });

export function RouteGuidesSection({ guides }: { guides: ReturnType<typeof createRouteGuides> }) {
  return (
    <GuideList
      guides={guides}
      noun="route guides"
      none={<NoGuides text="No route guides available yet." />}
      row={(guide) => (
        <GuideCard
          key={guide.slug}
          image={guide.heroImage}
          imageLabel={`${guide.name} route guide`}
          title={guide.name}
          badge={guide.grade}
          badgeColour={guide.gradeColor ?? colours.error}
          footer={<Facts guide={guide} />}
          spoken={`Open ${guide.name} route guide`}
          onPress={() => navigation.push(`/guides/routes/${encodeURIComponent(guide.slug)}`)}
        />
      )}
    />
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
