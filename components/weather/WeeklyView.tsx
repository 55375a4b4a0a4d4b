import CalendarDays from 'lucide-react-native/icons/calendar-days';
import Droplet from 'lucide-react-native/icons/droplet';
import Wind from 'lucide-react-native/icons/wind';
import { StyleSheet, View } from 'react-native';
import { Rows } from '@/components/ui/Rows';
import { Text } from '@/components/ui/Text';
import { daysFromToday, formatDate, roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useUpToDate } from '@/lib/ui/useUpToDate';
import type { WeatherDay } from '@/lib/weather/forecast';
import { ViewHeading } from './ViewHeading';
import { WeatherIcon } from './WeatherIcon';

export function WeeklyView({ days }: { days: WeatherDay[] }) {
  return (
    <>
      <ViewHeading Icon={CalendarDays} title="The Week Ahead" />
      <Rows>
        {days.map((day) => (
          <Day key={day.time} day={day} />
        ))}
      </Rows>
    </>
  );
}

function Day({ day }: { day: WeatherDay }) {
  const isToday = useUpToDate(() => daysFromToday(day.time) === 0);
  return (
    <View accessible style={styles.day}>
      <View style={styles.name}>
        <Text look="name" style={isToday && styles.today}>
          {formatDate(day.time, 'dddd')}
        </Text>
        <Text look="quiet">{formatDate(day.time, 'D MMM')}</Text>
      </View>
      <WeatherIcon code={day.daySignificantWeatherCode} size={28} />
      <View style={styles.degrees}>
        <Text look="heading">{roundHalfUp(day.dayMaxScreenTemperature)}°</Text>
        <Text look="quiet">{roundHalfUp(day.nightMinScreenTemperature)}°</Text>
      </View>
      <View style={styles.more}>
        <View style={styles.line}>
          <Droplet size={14} color={colours.sky} />
          <Text look="quiet">{day.nightProbabilityOfPrecipitation}%</Text>
        </View>
        <View style={styles.line}>
          <Wind size={14} color={colours.muted} />
          <Text look="quiet">{roundHalfUp(day.midday10MWindGust)} mph</Text>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  day: { minHeight: 66, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  name: { flex: 1, gap: 2 },
  today: { color: colours.leaf },
  degrees: { minWidth: 36, alignItems: 'flex-end' },
  more: { minWidth: 78, gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
});
