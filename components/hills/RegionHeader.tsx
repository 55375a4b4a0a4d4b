import BookOpen from 'lucide-react-native/icons/book-open';
import MapIcon from 'lucide-react-native/icons/map';
import Mountain from 'lucide-react-native/icons/mountain';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { hasRegionGuide, type RegionPage, regionColour } from '@/lib/hills/regionPage';
import { formatCount, nounFor } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { BackPill } from './BackPill';
import { PictureHeader } from './PictureHeader';

interface Props {
  slug: string;
  region: RegionPage;
  onBack: () => void;
}

/** The region's name on its picture, with figures and buttons. Without a picture, only the name and description. */
export function RegionHeader({ slug, region, onBack }: Props) {
  const picture = normaliseSafeHttpsUrl(region.image, WEB_BASE_URL);
  const colour = regionColour(slug);
  const back = <BackPill label="All Regions" spoken="Back to all regions" onPress={onBack} />;
  const texts = (
    <>
      <Text role="heading" aria-level={1} maxFontSizeMultiplier={1.5} style={styles.name}>
        {region.name}
      </Text>
      <Text numberOfLines={2} style={styles.description}>
        {region.description}
      </Text>
    </>
  );
  if (!picture) {
    return (
      <PictureHeader>
        {back}
        {texts}
      </PictureHeader>
    );
  }
  return (
    <PictureHeader picture={picture}>
      {back}
      <View style={styles.space} />
      <View style={styles.kind}>
        <Mountain size={14} color={colour} />
        <Text style={[styles.kindText, { color: colour }]}>UK REGIONS</Text>
      </View>
      {texts}
      <View style={styles.figures}>
        <Figure
          label={nounFor(region.classifications.length, 'Classification')}
          value={region.classifications.length}
        />
        <Figure label={nounFor(region.fellCount, 'Total Fell')} value={region.fellCount} />
      </View>
      <View style={styles.buttons}>
        <Button
          kind="outline"
          colour={colours.white}
          Icon={MapIcon}
          label="Map"
          onPress={() => navigation.push(`/(tabs)/map?region=${encodeURIComponent(slug)}`)}
          style={styles.button}
        />
        {hasRegionGuide(slug) && (
          <Button
            colour={colour}
            Icon={BookOpen}
            label="Region Guide"
            onPress={() => navigation.push(`/guides/regions/${encodeURIComponent(slug)}`)}
            style={styles.button}
          />
        )}
      </View>
    </PictureHeader>
  );
}

function Figure({ label, value }: { label: string; value: number }) {
  return (
    <View accessible>
      <Text style={styles.value}>{formatCount(value)}</Text>
      <Text style={styles.label}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  space: { height: 90 },
  kind: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 12,
    backgroundColor: 'rgba(17,17,17,0.6)',
  },
  kindText: { fontSize: 12, fontWeight: '800', letterSpacing: 1 },
  name: { color: colours.white, fontSize: 32, lineHeight: 37, fontWeight: '800', letterSpacing: -0.7 },
  description: { color: colours.soft, fontSize: 16, lineHeight: 23 },
  figures: { flexDirection: 'row', gap: 28, paddingTop: 4 },
  value: { color: colours.white, fontSize: 22, fontWeight: '800' },
  label: {
    color: colours.soft,
    fontSize: 12,
    fontWeight: '600',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
  buttons: { flexDirection: 'row', gap: 10, paddingTop: 6 },
  // The small padding keeps both labels on one line, even on the smallest phones.
  button: { flex: 1, paddingHorizontal: 8 },
});
