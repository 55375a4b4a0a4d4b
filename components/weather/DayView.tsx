import Clock from 'lucide-react-native/icons/clock';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { formatDate, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { type WeatherHour, wmoLabel } from '@/lib/weather/forecast';
import { StatCard } from './StatCard';
import { WeatherIcon } from './WeatherIcon';
import { weatherStats } from './weatherStats';

interface Props {
  hour: WeatherHour;
  isToday: boolean;
  modelRunDate: string;
}

/** A day's weather, represented by one hour: the current one, or noon tomorrow. */
export function DayView({ hour, isToday, modelRunDate }: Props) {
  const updated = formatDate(modelRunDate, 'dddd D MMMM HH:mm') ?? 'unknown';
  const degrees = roundHalfUp(hour.screenTemperature);
  return (
    <>
      <View style={styles.line}>
        <Clock size={15} color={colours.muted} />
        <Text style={styles.caption}>
          {isToday
            ? `Last updated: ${updated}`
            : `Forecast for Tomorrow @ ${new Date(hour.time).getHours()}:00`}
        </Text>
      </View>
      <View style={styles.main}>
        <WeatherIcon code={hour.significantWeatherCode} size={52} />
        <View style={styles.texts}>
          <Text style={styles.degrees}>
            {degrees}
            <Text style={styles.unit}>°C</Text>
          </Text>
          <Text style={styles.text}>
            Feels like {roundHalfUp(hour.feelsLikeTemperature)}°C · {wmoLabel(hour.significantWeatherCode)}
          </Text>
        </View>
      </View>
      <View style={styles.stats}>
        {weatherStats(hour).map((stat) => (
          <StatCard key={stat.label} stat={stat} />
        ))}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  caption: {
    flex: 1,
    color: colours.muted,
    fontSize: 12,
    fontWeight: '700',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
  main: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 18,
    padding: 18,
    borderRadius: 20,
    backgroundColor: CHARCOAL_CARD,
  },
  texts: { flex: 1 },
  degrees: { color: colours.white, fontSize: 50, lineHeight: 56, fontWeight: '800' },
  unit: { color: colours.muted, fontSize: 22, fontWeight: '600' },
  text: { color: colours.soft, fontSize: 16 },
  stats: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: 10 },
});
