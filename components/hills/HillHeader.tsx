import Check from 'lucide-react-native/icons/check';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { FellDetail } from '@/lib/hills/fellDetail';
import { formatCount } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';

interface Props {
  hill: FellDetail;
  /** "" for none. */
  photo: string;
  onPhotoError: () => void;
  backLabel: string;
  onBack: () => void;
}

const PHOTO_HEIGHT = 340;

/** The hill's photo with its name and height on it, or these alone. */
export function HillHeader({ hill, photo, onPhotoError, backLabel, onBack }: Props) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={photo ? styles.photoHeader : { paddingTop: Math.max(80, top + 56) }}>
      {photo !== '' && (
        <>
          <Picture
            source={{ uri: photo }}
            fadeMs={180}
            onError={onPhotoError}
            accessibilityLabel={hill.name}
            style={styles.fill}
          />
          <View style={[styles.fill, styles.dim]} />
          <View style={styles.band} />
        </>
      )}
      <View style={styles.texts}>
        {hill.area && <Text style={styles.area}>{hill.area}</Text>}
        <Text role="heading" aria-level={1} maxFontSizeMultiplier={1.5} style={styles.name}>
          {hill.name}
        </Text>
        <View style={styles.heights}>
          <Text style={styles.height}>{formatCount(hill.metres)}M</Text>
          <View style={styles.divider} />
          <Text style={styles.feet}>{formatCount(hill.feet)}FT</Text>
        </View>
      </View>
      <View style={[styles.top, { top: top + 8 }]}>
        <Press
          aria-label={`Back to ${backLabel}`.replace('Back to Back', 'Back')}
          onPress={onBack}
          style={styles.back}
        >
          <ChevronLeft size={20} color={colours.white} />
          <Text maxFontSizeMultiplier={1.5} style={styles.backLabel}>
            {backLabel}
          </Text>
        </Press>
        {hill.isBagged && (
          <View style={styles.badge}>
            <Check size={14} strokeWidth={3} color={colours.good} />
            <Text maxFontSizeMultiplier={1.5} style={styles.badgeText}>
              SUMMITED{hill.baggedCount > 1 && ` ×${hill.baggedCount}`}
            </Text>
          </View>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  photoHeader: { minHeight: PHOTO_HEIGHT, justifyContent: 'flex-end', paddingTop: 120 },
  fill: { position: 'absolute', inset: 0 },
  dim: { backgroundColor: 'rgba(0,0,0,0.12)' },
  band: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: '75%',
    experimental_backgroundImage: 'linear-gradient(to bottom, rgba(17,17,17,0), rgba(17,17,17,1))',
  },
  texts: { gap: 4, paddingHorizontal: 18, paddingBottom: 18 },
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
  top: {
    position: 'absolute',
    left: 12,
    right: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  back: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingLeft: 8,
    paddingRight: 16,
    borderRadius: 22,
    backgroundColor: 'rgba(17,17,17,0.6)',
  },
  backLabel: { color: colours.white, fontSize: 15, fontWeight: '600' },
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
