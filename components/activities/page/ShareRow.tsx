import Download from 'lucide-react-native/icons/download';
import Link from 'lucide-react-native/icons/link';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import type { ActivityDetail } from '@/lib/activities/activityDetail';
import { downloadActivityGpx } from '@/lib/activities/gpxDownload';
import { publicLink, shareOnWhatsApp } from '@/lib/activities/sharing';
import { useAction } from '@/lib/ui/useAction';
import { share } from '@/platform/share';
import { LARGE_FONT_SCALE } from './largeText';

const WHATSAPP_GREEN = '#25d366';
const NOT_SHARED = {
  title: 'Could not open sharing',
  message: 'Please try again.',
  overridesErrorMessage: true,
};

export function ShareRow({ activity }: { activity: ActivityDetail }) {
  const { id, name, isPrivate, hasGpx } = activity;
  const isLarge = useWindowDimensions().fontScale >= LARGE_FONT_SCALE;
  const gpx = useAction(() => downloadActivityGpx(id, name), {
    failure: {
      title: 'Download failed',
      message: 'Scarrowden could not download this GPX file. Please try again.',
      overridesErrorMessage: true,
    },
  });
  const link = useAction(() => share.text({ message: publicLink(id) }), { failure: NOT_SHARED });
  const whatsApp = useAction(() => shareOnWhatsApp(id, name), { failure: NOT_SHARED });
  const place = isLarge ? styles.below : styles.beside;
  return (
    <View style={styles.box}>
      <View style={!isLarge && styles.row}>
        {hasGpx && (
          <Button
            size="small"
            kind="outline"
            Icon={Download}
            label={gpx.isBusy ? 'Preparing…' : 'Download GPX'}
            isBusy={gpx.isBusy}
            onPress={gpx.run}
            style={place}
          />
        )}
        {!isPrivate && (
          <>
            <Button
              size="small"
              kind="outline"
              Icon={Link}
              label={link.isBusy ? 'Opening…' : 'Share link'}
              isBusy={link.isBusy}
              onPress={link.run}
              style={place}
            />
            <Button
              size="small"
              kind="outline"
              colour={WHATSAPP_GREEN}
              label={whatsApp.isBusy ? 'Opening…' : 'WhatsApp'}
              isBusy={whatsApp.isBusy}
              onPress={whatsApp.run}
              style={place}
            />
          </>
        )}
      </View>
      {isPrivate && (
        <Text look="note">
          Public links are disabled for private entries.
          {activity.isOwner && ' Use Send above to share this securely inside Scarrowden.'}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: 10 },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  beside: { flexGrow: 1, paddingHorizontal: 10 },
  below: { marginBottom: 8 },
});
