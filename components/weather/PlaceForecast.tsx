import CloudOff from 'lucide-react-native/icons/cloud-off';
import MapPin from 'lucide-react-native/icons/map-pin';
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { createLoad, type Load } from '@/lib/ui/load';
import { colours } from '@/lib/ui/theme';
import { useExistingLoad } from '@/lib/ui/useLoad';
import { useNow } from '@/lib/ui/useNow';
import {
  type PlaceForecast as Forecast,
  formatMetres,
  isForecastOld,
  loadWeather,
  type WeatherTab,
} from '@/lib/weather/forecast';
import type { WeatherPlace } from '@/lib/weather/places';
import { RegionalMountainOutlook } from './RegionalMountainOutlook';
import { WeatherContent } from './WeatherContent';

/** The newest forecast stays when the screen closes, so that the next visit shows it without a request. */
let newest: { id: string; load: Load<Forecast> } | undefined;
onAccountChange(() => {
  newest = undefined;
});

function forecastFor(id: string, { lat, lng }: WeatherPlace): Load<Forecast> {
  if (newest?.id === id) return newest.load;
  const load: Load<Forecast> = createLoad({
    load: (signal) => loadWeather(lat, lng, signal),
    // The next day, load a new forecast. The old one stays until then, since it is better than none without signal.
    reloadOnFocus() {
      const { value } = load.store.getState();
      return value !== undefined && isForecastOld(value.forecast, Date.now());
    },
  });
  newest = { id, load };
  return load;
}

interface Props {
  place: WeatherPlace;
  /** Identifies the forecast to load: the coordinates and, for the phone's own location, the GPS fix. */
  id: string;
  /** How often the user has chosen a place. Choosing the same one again retries a failed load. */
  choiceCount: number;
  tab: WeatherTab;
  setTab: (tab: WeatherTab) => void;
}

/** Links to the official mountain forecasts, which show offline too, and the hourly forecast for a place. */
export function PlaceForecast({ place, id, choiceCount, tab, setTab }: Props) {
  const { name, lat, lng, metres } = place;
  const now = useNow();
  const { value, error, reload } = useExistingLoad(forecastFor(id, place));
  const retry = useEffectEvent(() => {
    if (!value && error !== undefined) reload();
  });
  useEffect(() => {
    if (choiceCount > 0) retry();
  }, [choiceCount]);
  return (
    <>
      <View style={styles.place}>
        <MapPin size={16} color={colours.leaf} />
        <Text style={styles.label}>VIEWING</Text>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {metres !== null && <Text style={styles.metres}>{formatMetres(metres)}</Text>}
      </View>
      <RegionalMountainOutlook lat={lat} lng={lng} />
      {value?.fallbackName && (
        <Text style={styles.text}>
          The data source returned its nearest supported forecast location:{' '}
          <Text style={styles.name}>{value.fallbackName}</Text>.
        </Text>
      )}
      {value && <WeatherContent weather={value.forecast} activeTab={tab} setActiveTab={setTab} now={now} />}
      {!value && !error && <Spinner fills showsLabel label="Fetching forecast…" />}
      {!value && error !== undefined && (
        <EmptyState
          Icon={CloudOff}
          title="Unable to load forecast"
          text="The local point forecast service is unavailable right now. Please try again shortly."
          button={
            <Button
              kind="outline"
              label="Try again"
              spoken="Try loading the forecast again"
              onPress={reload}
            />
          }
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  place: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { color: colours.muted, fontSize: 12, fontWeight: '700', letterSpacing: 1 },
  name: { flexShrink: 1, color: colours.text, fontSize: 16, fontWeight: '700' },
  metres: { color: colours.muted, fontSize: 15 },
  text: { color: colours.soft, fontSize: 14, lineHeight: 20 },
});
