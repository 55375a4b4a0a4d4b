import { StyleSheet, View } from 'react-native';
import { usePageWidth } from '@/components/ui/Page';
import { Text } from '@/components/ui/Text';
import { decodeEntities } from '@/lib/guides/markup';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';

/** The picture's height, as a share of the page's width. */
const HEIGHT = 0.62;

export function GuidePicture({ src, credit }: { src: string; credit?: string }) {
  const width = usePageWidth();
  return (
    <View style={styles.picture}>
      <Picture source={{ uri: src }} fadeMs={180} style={[styles.image, { height: width * HEIGHT }]} />
      {credit && <Text style={styles.credit}>© {decodeEntities(credit)}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  picture: { gap: 6 },
  image: { width: '100%', borderRadius: 14, backgroundColor: CHARCOAL_CARD },
  credit: { color: colours.muted, fontSize: 12, textAlign: 'right' },
});
