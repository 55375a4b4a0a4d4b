import CalendarDays from 'lucide-react-native/icons/calendar-days';
import Droplet from 'lucide-react-native/icons/droplet';
import Wind from 'lucide-react-native/icons/wind';
import { StyleSheet, View } from 'react-native';
import { Rows } from '@/components/ui/Rows';
import { Text } from '@/components/ui/Text';
import { daysFromToday, formatDate, roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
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
  const isToday = daysFromToday(day.time) === 0;
  return (
    <View accessible style={styles.day}>
      <View style={styles.name}>
        <Text style={[styles.weekday, isToday && styles.today]}>{formatDate(day.time, 'dddd')}</Text>
        <Text style={styles.date}>{formatDate(day.time, 'D MMM')}</Text>
      </View>
      <WeatherIcon code={day.daySignificantWeatherCode} size={32} />
      <View style={styles.degrees}>
        <Text style={styles.highest}>{roundHalfUp(day.dayMaxScreenTemperature)}°</Text>
        <Text style={styles.date}>{roundHalfUp(day.nightMinScreenTemperature)}°</Text>
      </View>
      <View style={styles.more}>
        <View style={styles.line}>
          <Droplet size={14} color={colours.sky} />
          <Text style={styles.date}>{day.nightProbabilityOfPrecipitation}%</Text>
        </View>
        <View style={styles.line}>
          <Wind size={14} color={colours.muted} />
          <Text style={styles.date}>{roundHalfUp(day.midday10MWindGust)} mph</Text>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  day: { minHeight: 66, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  name: { flex: 1, gap: 2 },
  weekday: { color: colours.text, fontSize: 16, fontWeight: '700' },
  today: { color: colours.leaf },
  date: { color: colours.muted, fontSize: 14 },
  degrees: { minWidth: 36, alignItems: 'flex-end' },
  highest: { color: colours.text, fontSize: 18, fontWeight: '800' },
  more: { minWidth: 78, gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
});
