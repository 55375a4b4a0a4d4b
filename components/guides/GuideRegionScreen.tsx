import { useLocalSearchParams } from 'expo-router';
import BookOpen from 'lucide-react-native/icons/book-open';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { REGION_GUIDE_SEASONS, regionGuideOf } from '@/lib/guides/regionGuides';
import type { RegionGuideContent } from '@/lib/guides/regionGuideText';
import { regionAccent } from '@/lib/hills/walkingRegions';
import { firstParam } from '@/lib/navigation/params';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL, CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { GuideHeader, GuideTopButtons } from './GuideHeader';
import { GuideSection } from './GuideSection';
import { regionPicture } from './regionPictures';
import { SaveGuideButton } from './SaveGuideButton';
import { useGuideBack } from './useGuideBack';

export function GuideRegionScreen() {
  const params = useLocalSearchParams();
  const slug = firstParam(params.slug);
  const guide = regionGuideOf(slug);
  const back = useGuideBack({ from: firstParam(params.from), label: 'Regions', fallbackRoute: '/guides' });
  const colour = regionAccent(slug);
  if (!guide) {
    const label = back.label === 'Regions' ? 'Back to Guides' : back.spoken;
    return (
      <EmptyState
        Icon={BookOpen}
        title="This region guide is not available."
        button={<Button kind="outline" label={label} onPress={back.onPress} />}
      />
    );
  }
  const { name, subtitle, highlights, about, quote, quoteAuthor, legacyTitle, legacyCards, routes } = guide;
  const save = (
    <SaveGuideButton
      compact
      guidePath={`/guides/regions/${slug}`}
      title={`${name} guide`}
      excerpt={subtitle}
    />
  );
  return (
    <FontScaleLimit value={1.5}>
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        <GuideHeader
          picture={regionPicture(slug)}
          top={<GuideTopButtons back={back} save={save} />}
          badge="Region guide"
          colour={colour}
          title={`Discover\n${name}`}
          text={subtitle}
        />
        <View style={styles.grid}>
          {highlights.map(({ label, value }) => (
            <View key={label} style={styles.highlight}>
              <Text maxFontSizeMultiplier={1.25} style={styles.label}>
                {label}
              </Text>
              <Text maxFontSizeMultiplier={1.25} style={styles.value}>
                {value}
              </Text>
            </View>
          ))}
        </View>
        <GuideSection title="About the Region" colour={colour}>
          {about.map((paragraph) => (
            <Text key={paragraph} style={styles.text}>
              {paragraph}
            </Text>
          ))}
        </GuideSection>
        <View
          style={[
            styles.quote,
            { backgroundColor: withOpacity(colour, 0.07), borderColor: withOpacity(colour, 0.2) },
          ]}
        >
          <Text style={styles.quoteText}>{quote}</Text>
          <Text style={[styles.author, { color: colour }]}>— {quoteAuthor}</Text>
        </View>
        <GuideSection title={legacyTitle} colour={colour}>
          {legacyCards.map(({ title, sub, body }) => (
            <View key={title} style={styles.card}>
              <Text style={styles.name}>{title}</Text>
              <Text style={[styles.sub, { color: colour }]}>{sub}</Text>
              <Text style={styles.text}>{body}</Text>
            </View>
          ))}
        </GuideSection>
        <GuideSection title="When to Visit" colour={colour}>
          {REGION_GUIDE_SEASONS.map((season) => (
            <View key={season.name} style={styles.card}>
              <View style={styles.line}>
                <Text style={styles.name}>{season.name}</Text>
                <Text style={styles.label}>{season.months}</Text>
              </View>
              <Text style={styles.text}>{season.desc}</Text>
              <Text style={[styles.tip, { color: season.color }]}>{season.tip}</Text>
            </View>
          ))}
        </GuideSection>
        {routes.length > 0 && (
          <GuideSection title="Essential Routes" colour={colour}>
            {routes.map((route) => (
              <RouteCard key={route.name} route={route} />
            ))}
          </GuideSection>
        )}
        <Button
          colour={colour}
          label={`Browse Fells in ${name}`}
          end={<ChevronRight size={18} color={CHARCOAL} />}
          onPress={() => navigation.push(`/region/${encodeURIComponent(slug)}`)}
          style={styles.browse}
        />
      </ScrollView>
    </FontScaleLimit>
  );
}

function RouteCard({ route }: { route: RegionGuideContent['routes'][number] }) {
  const { name, grade, gradeColor, desc, distance, ascent } = route;
  return (
    <View style={styles.card}>
      <View style={styles.line}>
        <Text style={styles.name}>{name}</Text>
        <Text style={[styles.grade, { color: gradeColor, backgroundColor: withOpacity(gradeColor, 0.13) }]}>
          {grade}
        </Text>
      </View>
      <Text style={styles.text}>{desc}</Text>
      <View style={styles.figures}>
        <Figure label="Distance" value={distance} />
        <Figure label="Ascent" value={ascent} />
      </View>
    </View>
  );
}

const Figure = ({ label, value }: { label: string; value: string }) => (
  <View accessible>
    <Text style={styles.label}>{label}</Text>
    <Text style={styles.value}>{value}</Text>
  </View>
);

const styles = StyleSheet.create({
  content: { gap: 20, paddingBottom: 80 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginHorizontal: 16 },
  highlight: {
    // Two per row.
    flexBasis: '45%',
    flexGrow: 1,
    gap: 4,
    padding: 14,
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  label: {
    color: colours.muted,
    fontSize: 12,
    fontWeight: '700',
    letterSpacing: 0.7,
    textTransform: 'uppercase',
  },
  value: { color: colours.text, fontSize: 16, lineHeight: 21, fontWeight: '700' },
  text: { color: colours.soft, fontSize: 16, lineHeight: 25 },
  quote: { gap: 10, marginHorizontal: 16, padding: 18, borderRadius: 18, borderWidth: 1 },
  quoteText: { color: colours.text, fontSize: 18, lineHeight: 27, fontStyle: 'italic' },
  author: { fontSize: 14, fontWeight: '700' },
  card: { gap: 6, padding: 16, borderRadius: 16, backgroundColor: CHARCOAL_CARD },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10 },
  name: { flexShrink: 1, color: colours.text, fontSize: 18, lineHeight: 23, fontWeight: '700' },
  sub: { fontSize: 12, fontWeight: '700', letterSpacing: 0.7, textTransform: 'uppercase' },
  tip: { fontSize: 14, fontWeight: '600' },
  grade: {
    flexShrink: 0,
    overflow: 'hidden',
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 11,
    fontSize: 13,
    fontWeight: '700',
  },
  figures: { flexDirection: 'row', gap: 32, paddingTop: 4 },
  browse: { marginHorizontal: 16 },
});
