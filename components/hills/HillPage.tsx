import { useRouter } from 'expo-router';
import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Text } from '@/components/ui/Text';
import { apiJson } from '@/lib/api/client';
import { classificationDisplayLabel, classificationLabelColor } from '@/lib/hills/classifications';
import { type FellDetail, normaliseFellDetail } from '@/lib/hills/fellDetail';
import { readOfflineHill } from '@/lib/offline/offlineHills';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { ClassificationPill } from './ClassificationPill';

async function loadHill(slug: string, signal: AbortSignal): Promise<FellDetail> {
  const options = { token: await readSessionToken(), signal };
  const hill = normaliseFellDetail(await apiJson(`/fells/${encodeURIComponent(slug)}`, options));
  if (!hill) throw new Error('The hill has no name');
  return hill;
}

/** What is known of a hill, from the saved copy until the service's answer is there. */
export function HillPage({ slug }: { slug: string }) {
  const router = useRouter();
  const { top } = useSafeAreaInsets();
  const {
    value: hill,
    isLoading,
    reload,
  } = useLoad(slug, (signal) => loadHill(slug, signal), {
    saved: async () => normaliseFellDetail(await readOfflineHill(slug)),
    retries: true,
  });
  return (
    <View style={[styles.screen, { paddingTop: top }]}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Go back"
        onPress={() => (router.canGoBack() ? router.back() : router.replace('/map'))}
        style={styles.back}
      >
        <ArrowLeft size={24} color="#f1f5f9" />
      </Pressable>
      {hill ? (
        <HillFacts hill={hill} />
      ) : isLoading ? (
        <ActivityIndicator color="#5d7a52" accessibilityLabel="Loading the hill" />
      ) : (
        <LoadFailureState title="Could not load this hill" onRetry={reload} />
      )}
    </View>
  );
}

function HillFacts({ hill }: { hill: FellDetail }) {
  const facts = [
    ['Height', `${roundHalfUp(hill.metres)} m · ${roundHalfUp(hill.feet)} ft`],
    ['Prominence', hill.prominence === null ? null : `${roundHalfUp(hill.prominence)} m`],
    ['Grid reference', hill.gridRef],
    ['Area', hill.area],
    ['Range', hill.parentRange],
    ['Nearest town', hill.nearestTown],
    ['Geology', hill.geology],
  ].filter(([, value]) => value);
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <Text accessibilityRole="header" maxFontSizeMultiplier={1.5} style={styles.name}>
        {hill.name}
      </Text>
      {hill.offlineSavedAt !== undefined && (
        <Text style={styles.quiet}>
          Saved on this phone on {new Date(hill.offlineSavedAt).toLocaleDateString('en-GB')}
        </Text>
      )}
      <View style={styles.lists}>
        {hill.classifications.map((list) => (
          <ClassificationPill
            key={list}
            fell={{ name: classificationDisplayLabel(list) }}
            color={classificationLabelColor(list)}
          />
        ))}
      </View>
      {facts.map(([label, value]) => (
        <View key={label} style={styles.fact}>
          <Text style={styles.quiet}>{label}</Text>
          <Text style={styles.value}>{value}</Text>
        </View>
      ))}
      {[hill.description, ...hill.trivia].filter(Boolean).map((text) => (
        <Text key={text} style={styles.text}>
          {text}
        </Text>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: CHARCOAL },
  back: { width: 52, height: 52, alignItems: 'center', justifyContent: 'center' },
  page: { gap: 12, paddingHorizontal: 16, paddingBottom: 32 },
  name: { color: '#f1f5f9', fontSize: 28, fontWeight: '800' },
  lists: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  fact: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  quiet: { color: '#94a3b8', fontSize: 14 },
  value: { flexShrink: 1, color: '#f1f5f9', fontSize: 14, fontWeight: '600', textAlign: 'right' },
  text: { color: '#cbd5e1', fontSize: 15, lineHeight: 23 },
});
