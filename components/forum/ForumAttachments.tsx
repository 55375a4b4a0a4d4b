import ExternalLink from 'lucide-react-native/icons/external-link';
import RouteIcon from 'lucide-react-native/icons/route';
import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { ActivityPhotoViewer } from '@/components/media/ActivityPhotoViewer';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { usableAttachments } from '@/lib/forum/attachments';
import type { ForumAttachment } from '@/lib/forum/posts';
import { countWithNoun } from '@/lib/ui/format';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { dialog } from '@/platform/dialog';
import { links } from '@/platform/links';

const openRoute = (url: string) =>
  links.open(url).catch(() => {
    void dialog.tell('Route file not opened', 'Please check your connection and try again.');
  });

/** The photos and route files of a post or a reply. */
export function ForumAttachments({ attachments }: { attachments: ForumAttachment[] }) {
  const { width } = useWindowDimensions();
  const [viewed, setViewed] = useState<number | null>(null);
  const { photos, routes } = usableAttachments(attachments);
  const tile = { width: Math.min(184, Math.max(132, (width - 76) / 2)) };
  return (
    <>
      {photos.length > 0 && (
        <ScrollView
          horizontal
          aria-label={countWithNoun(photos.length, 'forum photo')}
          showsHorizontalScrollIndicator={false}
          contentContainerStyle={styles.strip}
        >
          {photos.map(({ key, url, caption }, index) => (
            <Press
              key={key}
              aria-label={[`Open forum photo ${index + 1} of ${photos.length}`, caption]
                .filter(Boolean)
                .join(', ')}
              onPress={() => setViewed(index)}
            >
              <ActivityMediaView url={url} style={[styles.photo, tile]} />
            </Press>
          ))}
        </ScrollView>
      )}
      {routes.map(({ key, url, caption }) => (
        <Press
          key={key}
          role="link"
          aria-label={['Open GPX route', caption].filter(Boolean).join(', ')}
          onPress={() => openRoute(url)}
          style={styles.route}
        >
          <RouteIcon size={22} color={colours.leaf} />
          <View style={styles.texts}>
            <Text numberOfLines={1} style={styles.name}>
              {caption ?? 'GPX route'}
            </Text>
            <Text look="small">Open route file</Text>
          </View>
          <ExternalLink size={18} color={colours.muted} />
        </Press>
      ))}
      <ActivityPhotoViewer
        photos={photos}
        startIndex={viewed}
        accessibilityContext="Forum photo"
        onClose={() => setViewed(null)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  strip: { gap: 8 },
  photo: { height: 132, borderRadius: 14 },
  route: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 14,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  texts: { flex: 1 },
  name: { color: colours.text, fontSize: 15, fontWeight: '600' },
});
