import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import type { FellDetail } from '@/lib/hills/fellDetail';
import { roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { BackPill } from './BackPill';
import { PictureHeader } from './PictureHeader';

interface Props {
  hill: FellDetail;
  /** "" for none. */
  photo: string;
  onPhotoError: () => void;
  backLabel: string;
  onBack: () => void;
}

/** The hill's name and height, on its photo when there is one. */
export function HillHeader({ hill, photo, onPhotoError, backLabel, onBack }: Props) {
  const spoken = backLabel === 'Back' ? backLabel : `Back to ${backLabel.toLowerCase()}`;
  return (
    <PictureHeader picture={photo} onError={onPhotoError} label={hill.name}>
      <View style={styles.top}>
        <BackPill label={backLabel} spoken={spoken} onPress={onBack} />
        {hill.isBagged && (
          <View style={styles.badge}>
            <Check size={14} strokeWidth={3} color={colours.good} />
            <Text maxFontSizeMultiplier={1.5} style={styles.badgeText}>
              SUMMITED{hill.baggedCount > 1 && ` ×${hill.baggedCount}`}
            </Text>
          </View>
        )}
      </View>
      <View style={{ height: photo ? 150 : 16 }} />
      <View style={styles.texts}>
        {hill.area && <Text style={styles.area}>{hill.area}</Text>}
        <Text role="heading" aria-level={1} maxFontSizeMultiplier={1.5} style={styles.name}>
          {hill.name}
        </Text>
        <View style={styles.heights}>
          <Text style={styles.height}>{roundHalfUp(hill.metres)}M</Text>
          <View style={styles.divider} />
          <Text style={styles.feet}>{roundHalfUp(hill.feet)}FT</Text>
        </View>
      </View>
    </PictureHeader>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  texts: { gap: 4 },
  area: {
    color: colours.leaf,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 1.2,
    textTransform: 'uppercase',
  },
  name: { color: colours.white, fontSize: 34, lineHeight: 38, fontWeight: '800', letterSpacing: -0.8 },
  heights: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 4 },
  height: { color: colours.white, fontSize: 18, fontWeight: '700' },
  divider: { width: 1, height: 16, backgroundColor: 'rgba(255,255,255,0.35)' },
  feet: { color: colours.soft, fontSize: 18, fontWeight: '500' },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: 'rgba(74,222,128,0.4)',
    backgroundColor: 'rgba(17,17,17,0.7)',
  },
  badgeText: { color: colours.good, fontSize: 12, fontWeight: '800', letterSpacing: 0.6 },
});
