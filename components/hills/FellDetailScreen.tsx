import { useLocalSearchParams } from 'expo-router';
import Flag from 'lucide-react-native/icons/flag';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { activityChanged } from '@/lib/changes/activityEdits';
import { summitChanges } from '@/lib/changes/summitLogged';
import type { FellDetail } from '@/lib/hills/fellDetail';
import { hillPhoto, loadFell } from '@/lib/hills/hillPage';
import { cleanImageCredit, type ImageCredit } from '@/lib/hills/imageCredit';
import { listPathFromHill } from '@/lib/hills/listOrigin';
import { firstParam, withQuery } from '@/lib/navigation/params';
import { readSavedHill } from '@/lib/offline/savedHill';
import { CHARCOAL, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { links } from '@/platform/links';
import { navigation } from '@/platform/navigation';
import { HillCoordinates } from './HillCoordinates';
import { HillHeader } from './HillHeader';
import { HillStatistics } from './HillStatistics';
import { SectionCard } from './SectionCard';
import { SummitLog } from './SummitLog';

/** The label of the back button, and the page that it opens when the history is empty. */
function originOf(params: Record<string, string | string[] | undefined>) {
  const param = (name: string) => firstParam(params[name]);
  if (param('from') === 'guide') {
    const [categorySlug, pageSlug] = [param('categorySlug'), param('pageSlug')];
    return {
      label: 'Guide',
      route: categorySlug && pageSlug ? withQuery('/guides/article', { categorySlug, pageSlug }) : '/guides',
    };
  }
  if (param('from') === 'classification') return { label: 'List', route: listPathFromHill(param) };
  return { label: 'Back', route: '/fells' };
}

/** A hill's page. It shows the saved copy at once, then the service's answer. */
export function FellDetailScreen() {
  const params = useLocalSearchParams();
  const slug = firstParam(params.slug);
  const load = useLoad(slug, (signal) => loadFell(slug, signal), {
    saved: () => readSavedHill(slug),
    // The page also shows the names and figures of the user's walks on this hill.
    outdatedBy: [...summitChanges, activityChanged],
    retries: 'always',
  });
  const { label, route } = originOf(params);
  const goBack = () => navigation.back(route);
  return (
    <LoadedPage
      header={!load.value && <PageHeader title="" onBack={goBack} />}
      load={load}
      failure="This fell could not be loaded."
    >
      {(hill) => <Hill key={slug} hill={hill} slug={slug} backLabel={label} onBack={goBack} />}
    </LoadedPage>
  );
}

interface HillProps {
  hill: FellDetail;
  slug: string;
  backLabel: string;
  onBack: () => void;
}

function Hill({ hill, slug, backLabel, onBack }: HillProps) {
  const { top, bottom } = useSafeAreaInsets();
  // The hill data whose photo failed to load. The next reload tries the photo again.
  const [withoutPhoto, setWithoutPhoto] = useState<FellDetail>();
  const photo = hill === withoutPhoto ? '' : hillPhoto(hill);
  const credit = photo ? cleanImageCredit(hill.imageCredit) : null;
  const report = () =>
    navigation.push(
      withQuery('/bug-report', {
        from: 'fell',
        pagePath: `/fells/${slug}`,
        prefill: `Fell: ${hill.name}\n\nWhat needs correcting?\n`,
      }),
    );
  return (
    <>
      <ScrollView contentContainerStyle={{ paddingBottom: bottom + 32 }}>
        <HillHeader
          hill={hill}
          photo={photo}
          onPhotoError={() => setWithoutPhoto(hill)}
          backLabel={backLabel}
          onBack={onBack}
        />
        <View style={styles.cards}>
          {hill.offlineSavedAt && <SavedCopy hill={hill} hasPhoto={photo !== ''} />}
          {hill.description !== '' && (
            <SectionCard title={`About ${hill.name}`}>
              <Text style={styles.text}>{hill.description}</Text>
            </SectionCard>
          )}
          {hill.personalAscents && <SummitLog ascents={hill.personalAscents} />}
          <HillStatistics hill={hill} slug={slug} />
          {hill.trivia.length > 0 && (
            <SectionCard title="Did You Know?">
              {hill.trivia.map((fact) => (
                <View key={fact} style={styles.fact}>
                  <Text style={styles.bullet}>•</Text>
                  <Text style={styles.text}>{fact}</Text>
                </View>
              ))}
            </SectionCard>
          )}
          <HillCoordinates hill={hill} />
          <Button
            kind="quiet"
            Icon={Flag}
            label="SPOT AN ERROR?"
            spoken={`Report incorrect information about ${hill.name}`}
            hint="Opens a private report with this fell already identified"
            onPress={report}
          />
          {credit && <Credit credit={credit} />}
        </View>
      </ScrollView>
      <View style={[styles.statusBar, { height: top }]} />
    </>
  );
}

function SavedCopy({ hill, hasPhoto }: { hill: FellDetail; hasPhoto: boolean }) {
  const lines = [
    `Saved hill page · ${new Date(hill.offlineSavedAt!).toLocaleDateString('en-GB')}`,
    hill.offlineBasic && 'Map details only — the full article is unavailable.',
    'Your personal summit history needs a connection.',
    !hasPhoto && 'Photo not downloaded for this hill.',
  ];
  return <Text style={styles.saved}>{lines.filter(Boolean).join('\n')}</Text>;
}

function Credit({ credit: { label, url } }: { credit: ImageCredit }) {
  const opening = useAction(() => links.open(url!), {
    failure: {
      title: 'Could not open photo credit',
      message: 'Please try again shortly.',
      overridesErrorMessage: true,
    },
  });
  const text = (
    <Text style={styles.credit}>
      Photo: {label}
      {url && '\nView attribution'}
    </Text>
  );
  if (!url) return text;
  return (
    <Press role="link" aria-label={`Photo credit: ${label}`} onPress={opening.run} style={styles.creditLink}>
      {text}
    </Press>
  );
}

const styles = StyleSheet.create({
  statusBar: { position: 'absolute', top: 0, left: 0, right: 0, backgroundColor: CHARCOAL },
  cards: { gap: 14, paddingHorizontal: 14 },
  text: { flexShrink: 1, color: colours.soft, fontSize: 16, lineHeight: 25 },
  fact: { flexDirection: 'row', gap: 10 },
  bullet: { color: colours.leaf, fontSize: 16, lineHeight: 25 },
  saved: {
    padding: 14,
    borderRadius: 14,
    color: colours.warning,
    backgroundColor: 'rgba(251,191,36,0.08)',
    fontSize: 14,
    lineHeight: 21,
  },
  credit: { color: colours.muted, fontSize: 13, lineHeight: 19, textAlign: 'center' },
  creditLink: { minHeight: 44, justifyContent: 'center' },
});
