import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { noonOf } from '@/lib/activities/weather';
import { formatDate } from '@/lib/ui/format';
import { Strip, StripCell } from '../Strip';
import type { PageProps } from '../useActivityPage';
import { WeatherIcon } from '../WeatherIcon';

/** The weather during the walk, hour by hour. */
export function WeatherSection({ activity, parts }: PageProps) {
  const { weather } = parts;
  if (!activity.completed || !weather?.hours.length) return null;
  return (
    <Card
      title="Weather"
      action={
        !!weather.activityDate && (
          <Text look="small">{formatDate(noonOf(weather.activityDate)) ?? weather.activityDate}</Text>
        )
      }
    >
      <Strip>
        {weather.hours.map(({ time, code, temp, wind }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: when the clocks go back, an hour comes twice.
          <StripCell key={at} label={`${time}, ${temp}°${wind ? `, ${wind}` : ''}`}>
            <Text look="small">{time}</Text>
            <WeatherIcon code={code} size={20} />
            <Text look="name">{temp}°</Text>
            {!!wind && <Text look="small">{wind}</Text>}
          </StripCell>
        ))}
      </Strip>
    </Card>
  );
}
