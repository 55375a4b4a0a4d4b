import Clock from 'lucide-react-native/icons/clock';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { formatDate, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import type { WeatherHour } from '@/lib/weather/forecast';
import { ViewHeading } from './ViewHeading';
import { WeatherIcon } from './WeatherIcon';

const COLUMNS = ['TIME', 'COND.', 'TEMP', 'FEELS', 'RAIN %', 'WIND\nmph', 'GUSTS\nmph'];
/** The first two columns. The others all have the same width. */
const WIDTHS = [{ flex: 1.15 }, { flex: 0.85 }];

export function HourlyView({ hours, isToday }: { hours: WeatherHour[]; isToday: boolean }) {
  return (
    <>
      <ViewHeading
        Icon={Clock}
        title={`${isToday ? "Today's" : "Tomorrow's"} Hour by Hour`}
        text="Forecast estimates only — actual conditions may vary."
      />
      {hours.length === 0 ? (
        <Text style={styles.none}>No hourly data available.</Text>
      ) : (
        <View role="table" style={styles.table}>
          <View role="row" style={styles.row}>
            {COLUMNS.map((column, at) => (
              <Text key={column} maxFontSizeMultiplier={1.1} style={[styles.cell, WIDTHS[at], styles.column]}>
                {column}
              </Text>
            ))}
          </View>
          {hours.map((hour, index) => (
            <Hour key={hour.time} hour={hour} isNow={isToday && index === 0} isShaded={index % 2 === 0} />
          ))}
        </View>
      )}
    </>
  );
}

function Hour({ hour, isNow, isShaded }: { hour: WeatherHour; isNow: boolean; isShaded: boolean }) {
  const texts = [
    `${roundHalfUp(hour.screenTemperature)}°C`,
    `${roundHalfUp(hour.feelsLikeTemperature)}°C`,
    `${hour.probOfPrecipitation}%`,
    `≈${roundHalfUp(hour.windSpeed10m)}`,
    `≈${roundHalfUp(hour.windGustSpeed10m)}`,
  ];
  return (
    <View role="row" style={[styles.row, isShaded && styles.shaded, isNow && styles.now]}>
      <Text maxFontSizeMultiplier={1.2} style={[styles.cell, WIDTHS[0], styles.time]}>
        {isNow ? 'Now' : formatDate(hour.time, 'HH:mm')}
      </Text>
      <View style={[styles.icon, WIDTHS[1]]}>
        <WeatherIcon code={hour.significantWeatherCode} size={20} />
      </View>
      {texts.map((text, column) => (
        <Text key={COLUMNS[column + 2]} maxFontSizeMultiplier={1.2} style={styles.cell}>
          {text}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  none: { color: colours.muted, fontSize: 15, fontStyle: 'italic' },
  table: { overflow: 'hidden', borderRadius: 16, backgroundColor: CHARCOAL_CARD },
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 8,
    borderLeftWidth: 3,
    borderLeftColor: 'transparent',
  },
  shaded: { backgroundColor: 'rgba(255,255,255,0.035)' },
  now: { borderLeftColor: colours.warning, backgroundColor: 'rgba(251,191,36,0.1)' },
  cell: { flex: 1, color: colours.text, fontSize: 14, textAlign: 'center', fontVariant: ['tabular-nums'] },
  column: { color: colours.muted, fontSize: 11, fontWeight: '700' },
  time: { fontWeight: '700' },
  icon: { alignItems: 'center' },
});
