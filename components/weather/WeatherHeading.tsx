import MapPin from 'lucide-react-native/icons/map-pin';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { formatMetres } from '@/lib/weather/forecast';
import type { WeatherPlace } from '@/lib/weather/places';
import type { usePhoneLocation } from './usePhoneLocation';

interface Props {
  chosen: WeatherPlace | null;
  phone: ReturnType<typeof usePhoneLocation>;
}

const subtitleOf = ({ region, metres }: WeatherPlace) =>
  [region ?? 'Summit forecast', formatMetres(metres)].filter(Boolean).join(' · ');

/** The place that the forecast is for, and whether the phone's location is known. */
export function WeatherHeading({ chosen, phone }: Props) {
  const isLive = phone.status === 'granted' && phone.place !== null;
  const place = chosen ?? phone.place;
  return (
    <View style={styles.card}>
      <View style={styles.line}>
        <View style={[styles.dot, { backgroundColor: isLive ? colours.good : colours.warning }]} />
        <Text style={styles.state}>
          {isLive ? `LIVE · ${phone.place!.name.toUpperCase()}` : 'MOUNTAIN WEATHER'}
        </Text>
        <Text look="small">Local point data</Text>
      </View>
      <Text role="heading" style={styles.title}>
        {chosen?.name ?? 'Mountain Weather'}
      </Text>
      <Text look="reading">
        {chosen ? subtitleOf(chosen) : 'Local conditions at your location or any UK or Irish summit'}
      </Text>
      {place && (
        <View style={styles.line}>
          <MapPin size={14} color={colours.muted} />
          <Text look="small">
            {place.lat.toFixed(3)}, {place.lng.toFixed(3)}
          </Text>
        </View>
      )}
      {!chosen && isLive && (
        <Button
          kind="quiet"
          size="small"
          Icon={RefreshCw}
          label="Refresh Location"
          onPress={phone.requestLocation}
          style={styles.refresh}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 6, padding: 16, borderRadius: 20, backgroundColor: CHARCOAL_CARD },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  state: { flex: 1, color: colours.soft, fontSize: 12, fontWeight: '800', letterSpacing: 0.8 },
  title: { color: colours.white, fontSize: 26, lineHeight: 31, fontWeight: '800', letterSpacing: -0.4 },
  refresh: { alignSelf: 'flex-start', marginLeft: -14 },
});
