import BookOpen from 'lucide-react-native/icons/book-open';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { GradientOverlay } from '@/components/ui/GradientOverlay';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { guideImageUri } from '@/lib/guides/images';
import { CHARCOAL_CARD, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';

interface Props {
  /** The address as the service sends it. */
  image: string | null;
  /** What screen readers say for the picture. */
  imageLabel: string;
  title: string;
  text?: string | null;
  /** The maximum number of lines for the text. */
  lines?: number;
  /** Shown in a corner of the picture. */
  badge?: string;
  badgeColour?: string;
  /** Shown below the text: what a tap does, or some figures. */
  footer: ReactNode;
  spoken: string;
  hint?: string;
  onPress: () => void;
}

/** A card for a guide or a collection of guides. */
export function GuideCard(props: Props) {
  const { title, text, lines = 2, badge, badgeColour, footer } = props;
  const uri = guideImageUri(props.image);
  return (
    <Press
      aria-label={props.spoken}
      accessibilityHint={props.hint}
      onPress={props.onPress}
      style={styles.card}
    >
      <View style={styles.art}>
        <BookOpen size={30} color={colours.faint} />
        {uri && <Picture source={{ uri }} fadeMs={180} aria-label={props.imageLabel} style={styles.fill} />}
        <GradientOverlay stops={[0, 0, 0.5]} />
        {badge && (
          <Text maxFontSizeMultiplier={1.3} style={[styles.badge, badgeColour && { color: badgeColour }]}>
            {badge}
          </Text>
        )}
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.title}>
          {title}
        </Text>
        {text ? (
          <Text numberOfLines={lines} style={styles.text}>
            {text}
          </Text>
        ) : null}
        {typeof footer === 'string' ? <Text style={styles.footer}>{footer}</Text> : footer}
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  card: { overflow: 'hidden', borderRadius: 18, backgroundColor: CHARCOAL_CARD },
  art: { height: 150, alignItems: 'center', justifyContent: 'center', backgroundColor: CHARCOAL_ELEVATED },
  fill: { position: 'absolute', inset: 0 },
  badge: {
    position: 'absolute',
    top: 10,
    right: 10,
    overflow: 'hidden',
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 11,
    color: colours.white,
    fontSize: 13,
    fontWeight: '700',
    backgroundColor: 'rgba(17,17,17,0.7)',
  },
  texts: { gap: 5, padding: 14 },
  title: { color: colours.text, fontSize: 18, lineHeight: 23, fontWeight: '700' },
  text: { color: colours.muted, fontSize: 15, lineHeight: 21 },
  footer: { color: colours.leaf, fontSize: 14, fontWeight: '700' },
});
