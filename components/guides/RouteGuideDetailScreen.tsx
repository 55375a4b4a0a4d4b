import { useLocalSearchParams } from 'expo-router';
import Quote from 'lucide-react-native/icons/quote';
import { useEffect, useEffectEvent } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { apiErrorMessage, apiJson } from '@/lib/api/client';
import { sanitizeImageUri } from '@/lib/guides/images';
import { normaliseRouteGuide, type RouteGuide, withoutQuotes } from '@/lib/guides/routeGuide';
import { firstParam } from '@/lib/navigation/params';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL_BORDER, CHARCOAL_CARD, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { dialog } from '@/platform/dialog';
import { RefreshControl } from '@/platform/refreshControl';
import { GuideHeader, GuideTopButtons } from './GuideHeader';
import { GuideSection } from './GuideSection';
import { RouteFacts } from './RouteFacts';
import { SaveGuideButton } from './SaveGuideButton';
import { TipCard } from './TipCard';
import { useGuideBack } from './useGuideBack';
import { Waypoints } from './Waypoints';

const FAILURE = 'Could not load route guide.';

async function loadRouteGuide(slug: string, signal: AbortSignal) {
  const path = `/guide-routes/${encodeURIComponent(slug)}`;
  const guide = slug && normaliseRouteGuide(await apiJson(path, { signal, redirectOnUnauthorized: false }));
  if (!guide) throw new Error('This route guide is unavailable.');
  return guide;
}

export function RouteGuideDetailScreen() {
  const params = useLocalSearchParams();
  const slug = firstParam(params.slug);
  const load = useLoad(slug, (signal) => loadRouteGuide(slug, signal));
  const { value, error, isLoading, reload } = load;
  const back = useGuideBack({
    from: firstParam(params.from),
    label: 'Guides',
    place: 'route guides',
    fallbackRoute: '/guides',
  });
  // If a reload fails, the guide stays on screen and only a dialog reports the failure. A walker may need the
  // guide on a hill without signal.
  const tell = useEffectEvent(
    () => value && dialog.tell('Route guide not updated', apiErrorMessage(error, FAILURE)),
  );
  useEffect(() => {
    if (error) void tell();
  }, [error]);

  const saveButton = ({ name, subtitle, heroImage }: RouteGuide) => (
    <SaveGuideButton
      compact
      guidePath={`/guides/routes/${slug}`}
      guideType="route"
      title={name}
      excerpt={subtitle}
      image={heroImage}
    />
  );
  return (
    <FontScaleLimit value={1.5}>
      <LoadedPage
        load={load}
        failure={FAILURE}
        afterFailure={<Button kind="quiet" label="Go back" onPress={back.onPress} />}
      >
        {(guide) => (
          <ScrollView
            refreshControl={
              <RefreshControl refreshing={isLoading} onRefresh={reload} tintColor={colours.leaf} />
            }
            contentContainerStyle={styles.content}
          >
            <Guide guide={guide} top={<GuideTopButtons back={back} save={saveButton(guide)} />} />
          </ScrollView>
        )}
      </LoadedPage>
    </FontScaleLimit>
  );
}

function Guide({ guide, top }: { guide: RouteGuide; top: React.ReactNode }) {
  const { name, region, grade, gradeColor, heroImage, intro, stats, waypoints, tips, quote, quoteAttr } =
    guide;
  const accent = guide.accentColor ?? colours.orange;
  const gradeColour = gradeColor ?? colours.error;
  return (
    <>
      <GuideHeader
        picture={sanitizeImageUri(heroImage)}
        top={top}
        badge={`Route Guide · ${region}`}
        colour={accent}
        title={name}
      >
        <View style={styles.chips}>
          <Text
            style={[styles.chip, { color: gradeColour, backgroundColor: withOpacity(gradeColour, 0.16) }]}
          >
            {grade}
          </Text>
          {['Distance', 'Ascent'].map((label) => {
            const stat = stats.find((each) => each.label === label);
            return (
              stat && (
                <Text key={label} style={styles.chip}>
                  {label}: {stat.value}
                </Text>
              )
            );
          })}
        </View>
      </GuideHeader>
      <RouteFacts stats={stats} />
      {intro.length > 0 && (
        <GuideSection title="About This Route" colour={accent}>
          {intro.map((paragraph) => (
            <Text key={paragraph} style={styles.text}>
              {paragraph}
            </Text>
          ))}
        </GuideSection>
      )}
      <View style={styles.rule} />
      {waypoints.length > 0 && (
        <GuideSection title="Route Waypoints" colour={accent}>
          <Waypoints waypoints={waypoints} accent={accent} />
        </GuideSection>
      )}
      <View style={styles.rule} />
      {tips.length > 0 && (
        <GuideSection title="Tips & Notes" colour={accent}>
          {tips.map((tip) => (
            <TipCard key={tip.title} tip={tip} accent={accent} />
          ))}
        </GuideSection>
      )}
      {quote && (
        <View style={[styles.quote, { borderLeftColor: accent }]}>
          <Quote size={20} color={accent} opacity={0.5} />
          <Text style={styles.quoteText}>{withoutQuotes(quote)}</Text>
          {quoteAttr ? <Text look="quiet">{quoteAttr}</Text> : null}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  content: { gap: 22, paddingBottom: 60 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    overflow: 'hidden',
    paddingHorizontal: 12,
    paddingVertical: 5,
    borderRadius: 13,
    color: colours.text,
    backgroundColor: CHARCOAL_ELEVATED,
    fontSize: 14,
    fontWeight: '700',
  },
  rule: { height: 1, marginHorizontal: 16, backgroundColor: CHARCOAL_BORDER },
  text: { color: colours.soft, fontSize: 16, lineHeight: 26 },
  quote: {
    gap: 8,
    marginHorizontal: 16,
    padding: 16,
    borderLeftWidth: 3,
    borderRadius: 12,
    backgroundColor: CHARCOAL_CARD,
  },
  quoteText: { color: colours.text, fontSize: 17, lineHeight: 26, fontStyle: 'italic' },
});
