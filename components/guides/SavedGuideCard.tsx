import BookmarkX from 'lucide-react-native/icons/bookmark-x';
import { StyleSheet, View } from 'react-native';
import { GradientOverlay } from '@/components/ui/GradientOverlay';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import type { SavedGuide } from '@/lib/guides/savedGuides';
import { formatDate } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';

interface Props {
  guide: SavedGuide;
  isBeingRemoved: boolean;
  /** A guide is being removed, this one or another. Only one can be removed at a time. */
  isLocked: boolean;
  onOpen: () => void;
  onRemove: () => void;
}

export function SavedGuideCard({ guide, isBeingRemoved, isLocked, onOpen, onRemove }: Props) {
  const { title, excerpt, image, guideType, savedAt } = guide;
  const uri = normaliseSafeHttpsUrl(image, WEB_BASE_URL);
  const date = formatDate(savedAt);
  return (
    <View style={styles.card}>
      <Press aria-label={`Open saved guide ${title}`} onPress={onOpen}>
        <View style={[styles.band, uri !== null && styles.tall]}>
          {uri && (
            <>
              <Picture source={{ uri }} fadeMs={180} style={styles.fill} />
              <GradientOverlay stops={[0.2, 0.2, 0.7]} />
            </>
          )}
          <Text style={styles.badge}>{guideType === 'route' ? 'Route guide' : 'Guide'}</Text>
        </View>
        <View style={styles.texts}>
          <Text style={styles.title}>{title}</Text>
          {excerpt ? (
            <Text numberOfLines={2} style={styles.text}>
              {excerpt}
            </Text>
          ) : null}
          {date && <Text look="small">Saved {date}</Text>}
        </View>
      </Press>
      <IconButton
        Icon={BookmarkX}
        label={`Remove ${title} from Saved Guides`}
        colour={colours.text}
        isBusy={isBeingRemoved}
        disabled={isLocked}
        onPress={onRemove}
        style={styles.remove}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { overflow: 'hidden', borderRadius: 18, backgroundColor: CHARCOAL_CARD },
  band: { minHeight: 52, justifyContent: 'flex-end', paddingHorizontal: 14, paddingBottom: 8 },
  tall: { minHeight: 140 },
  fill: { position: 'absolute', inset: 0 },
  badge: {
    color: colours.leaf,
    fontSize: 12,
    fontWeight: '800',
    letterSpacing: 0.8,
    textTransform: 'uppercase',
  },
  texts: { gap: 5, paddingHorizontal: 14, paddingTop: 8, paddingBottom: 14 },
  title: { color: colours.text, fontSize: 18, lineHeight: 23, fontWeight: '700' },
  text: { color: colours.muted, fontSize: 15, lineHeight: 21 },
  remove: { position: 'absolute', top: 6, right: 6, backgroundColor: 'rgba(17,17,17,0.6)' },
});
