import { StyleSheet } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { comingDays } from '@/lib/activities/weather';
import { colours } from '@/lib/ui/theme';
import { useNow } from '@/lib/ui/useNow';
import { Strip, StripCell } from '../Strip';
import type { PageProps } from '../useActivityPage';
import { WeatherIcon } from '../WeatherIcon';

const degrees = (value: number | null) => (value === null ? '–' : `${value}°`);

export function ForecastSection({ activity, parts }: PageProps) {
  const now = useNow();
  const days = activity.completed ? [] : comingDays(parts.forecast?.days ?? [], new Date(now));
  if (days.length === 0) return null;
  return (
    <Card title="7-day forecast">
      <Strip>
        {days.map(({ date, name, weatherCode, maxTemp, minTemp, precipProb }) => (
          <StripCell
            key={date}
            label={`${name}, ${degrees(maxTemp)} to ${degrees(minTemp)}${precipProb === null ? '' : `, ${precipProb}% rain`}`}
          >
            <Text style={[styles.day, name === 'Today' && styles.today]}>{name}</Text>
            <WeatherIcon code={weatherCode} size={20} />
            <Text look="name">{degrees(maxTemp)}</Text>
            <Text look="quiet">{degrees(minTemp)}</Text>
            {precipProb !== null && <Text style={styles.rain}>{precipProb}%</Text>}
          </StripCell>
        ))}
      </Strip>
    </Card>
  );
}

const styles = StyleSheet.create({
  day: { color: colours.muted, fontSize: 12, fontWeight: '700', textTransform: 'uppercase' },
  today: { color: colours.text },
  rain: { color: colours.sky, fontSize: 13 },
});
