import Mountain from 'lucide-react-native/icons/mountain';
import { StyleSheet, View } from 'react-native';
import { IconTile } from '@/components/ui/IconTile';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import type { HillListFell } from '@/lib/hills/hillRow';
import type { RegionHills } from '@/lib/hills/regionHills';
import { roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { BackPill } from './BackPill';
import { PictureHeader } from './PictureHeader';

interface Props {
  list: RegionHills;
  /** The list's hills, including summits that the user has logged since it was loaded. */
  hills: readonly HillListFell[];
  colour: string;
  onBack: () => void;
}

export function RegionHillsHeader({ list, hills, colour, onBack }: Props) {
  const summited = hills.filter(({ isBagged }) => isBagged).length;
  const share = hills.length > 0 ? summited / hills.length : 0;
  return (
    <PictureHeader picture={normaliseSafeHttpsUrl(list.regionImage, WEB_BASE_URL)}>
      <BackPill label={list.regionName} spoken={`Back to ${list.regionName}`} onPress={onBack} />
      <View style={styles.names}>
        <IconTile Icon={Mountain} colour={colour} size={48} />
        <View style={styles.texts}>
          <Text style={[styles.kind, { color: colour }]}>CLASSIFICATION</Text>
          <Text role="heading" aria-level={1} maxFontSizeMultiplier={1.5} style={styles.title}>
            {list.title}
          </Text>
        </View>
      </View>
      {list.description !== '' && <Text look="reading">{list.description}</Text>}
      <View style={styles.progress}>
        <Text style={styles.kind}>YOUR PROGRESS</Text>
        <Text style={styles.figures}>
          <Text style={[styles.count, { color: colour }]}>{summited}</Text> / {hills.length} summited ·{' '}
          {roundHalfUp(share * 100)}%
        </Text>
        <ProgressBar share={share} colour={colour} />
      </View>
    </PictureHeader>
  );
}

const styles = StyleSheet.create({
  names: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingTop: 80 },
  texts: { flex: 1 },
  kind: { color: colours.soft, fontSize: 12, fontWeight: '700', letterSpacing: 1 },
  title: { color: colours.white, fontSize: 28, lineHeight: 33, fontWeight: '800', letterSpacing: -0.5 },
  progress: { gap: 6, paddingTop: 4 },
  figures: { color: colours.soft, fontSize: 15, fontWeight: '600' },
  count: { fontSize: 24, fontWeight: '800' },
});
