import ExternalLink from 'lucide-react-native/icons/external-link';
import Mountain from 'lucide-react-native/icons/mountain';
import ShieldAlert from 'lucide-react-native/icons/shield-alert';
import { StyleSheet, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { IconTile } from '@/components/ui/IconTile';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { getMountainWeatherOutlook, type MountainWeatherSource } from '@/lib/weather/mountainForecasts';
import { links } from '@/platform/links';

/** Links to the official mountain forecasts for a place. They're built into the app, so they show offline too. */
export function RegionalMountainOutlook({ lat, lng }: { lat: number; lng: number }) {
  const outlook = getMountainWeatherOutlook(lat, lng);
  return (
    <Card>
      <View style={styles.head}>
        <IconTile
          Icon={outlook ? Mountain : ShieldAlert}
          colour={outlook ? colours.leaf : colours.warning}
          size={42}
        />
        <View style={styles.texts}>
          <Text role="heading" look="title">
            Regional mountain outlook
          </Text>
          <Text look="note">
            {outlook
              ? `${outlook.regionName}: check summit wind, freezing level, hill cloud, visibility and hazards.`
              : 'No supported regional mountain forecast covers this location. Use the local forecast with official warnings and current conditions.'}
          </Text>
        </View>
      </View>
      {outlook?.sources.map((source) => (
        <Source key={source.provider} source={source} region={outlook.regionName} />
      ))}
    </Card>
  );
}

function Source({ source, region }: { source: MountainWeatherSource; region: string }) {
  const { provider, href, description } = source;
  const opening = useAction(() => links.open(href), {
    failure: {
      title: 'Could not open this forecast',
      message: 'Please try again when you have a connection.',
      overridesErrorMessage: true,
    },
  });
  return (
    <Press
      role="link"
      aria-label={`Open ${provider} forecast for ${region}`}
      onPress={opening.run}
      style={styles.source}
    >
      <View style={styles.texts}>
        <Text style={styles.provider}>{provider}</Text>
        <Text look="note">{description}</Text>
      </View>
      <ExternalLink size={18} color={colours.muted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', gap: 12 },
  texts: { flex: 1, gap: 3 },
  source: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingTop: 10,
    borderTopWidth: 1,
    borderTopColor: CHARCOAL_BORDER,
  },
  provider: { color: colours.leaf, fontSize: 16, fontWeight: '700' },
});
