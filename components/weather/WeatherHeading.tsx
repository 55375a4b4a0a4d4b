import CloudSun from 'lucide-react-native/icons/cloud-sun';
import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import MapPin from 'lucide-react-native/icons/map-pin';
import Mountain from 'lucide-react-native/icons/mountain';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import Search from 'lucide-react-native/icons/search';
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
  /** Opens or closes the search. */
  onSearch: () => void;
}

const subtitleOf = ({ region, metres }: WeatherPlace) =>
  [region ?? 'Summit forecast', formatMetres(metres)].filter(Boolean).join(' · ');

/** A found hill is known by its height, any other place by its coordinates. */
function markOf(place: WeatherPlace, isFound: boolean) {
  if (!isFound) return { Icon: MapPin, text: `${place.lat.toFixed(3)}, ${place.lng.toFixed(3)}` };
  return place.metres ? { Icon: Mountain, text: formatMetres(place.metres) } : null;
}

/** The place that the forecast is for, and whether the phone's location is known. */
export function WeatherHeading({ chosen, phone, onSearch }: Props) {
  const isLive = phone.status === 'granted' && phone.place !== null;
  const place = chosen ?? phone.place;
  const mark = place && markOf(place, chosen !== null && chosen.region === undefined);
  return (
    <View style={styles.card}>
      <View style={styles.line}>
        <View style={[styles.dot, { backgroundColor: isLive ? colours.good : colours.warning }]} />
        <Text style={styles.state}>
          {isLive ? `LIVE · ${phone.place!.name.toUpperCase()}` : 'MOUNTAIN WEATHER'}
        </Text>
        <CloudSun size={14} color={colours.muted} />
        <Text look="small">Local point data</Text>
      </View>
      <Text role="heading" style={styles.title}>
        {chosen?.name ?? 'Mountain Weather'}
      </Text>
      <Text look="reading">
        {chosen ? subtitleOf(chosen) : 'Local conditions at your location or any UK or Irish summit'}
      </Text>
      {mark && (
        <View style={styles.line}>
          <mark.Icon size={14} color={colours.muted} />
          <Text look="small">{mark.text}</Text>
        </View>
      )}
      <View style={styles.buttons}>
        <Button kind="outline" size="small" Icon={Search} label="Search a Summit" onPress={onSearch} />
        {!chosen && (
          <Button
            kind="outline"
            size="small"
            Icon={isLive ? RefreshCw : LocateFixed}
            label={isLive ? 'Refresh Location' : 'Use My Location'}
            onPress={phone.requestLocation}
          />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 6, padding: 16, borderRadius: 20, backgroundColor: CHARCOAL_CARD },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  state: { flex: 1, color: colours.soft, fontSize: 12, fontWeight: '800', letterSpacing: 0.8 },
  title: { color: colours.white, fontSize: 26, lineHeight: 31, fontWeight: '800', letterSpacing: -0.4 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 6 },
});
