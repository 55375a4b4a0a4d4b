import Droplets from 'lucide-react-native/icons/droplets';
import Eye from 'lucide-react-native/icons/eye';
import Gauge from 'lucide-react-native/icons/gauge';
import Thermometer from 'lucide-react-native/icons/thermometer';
import Wind from 'lucide-react-native/icons/wind';
import { roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { getCardinalDirection, type WeatherHour } from '@/lib/weather/forecast';
import type { WeatherStat } from './StatCard';

/** An hour's figures, each with an explanation for walkers. */
export function weatherStats(hour: WeatherHour): WeatherStat[] {
  const from = getCardinalDirection(hour.windDirectionFrom10m);
  return [
    {
      Icon: Wind,
      label: 'Wind Speed',
      value: roundHalfUp(hour.windSpeed10m),
      unit: 'mph',
      color: colours.text,
      explanation: "The steady, constant wind you'll feel while walking.",
      guidance:
        'Below 20mph is ideal for walking. Above 30mph becomes strenuous. Anything over 50mph is dangerous, especially on ridges.',
    },
    {
      Icon: Thermometer,
      label: 'Wind Gusts',
      value: roundHalfUp(hour.windGustSpeed10m),
      unit: 'mph',
      color: colours.orange,
      explanation: 'Watch out for these sudden, stronger blasts of wind.',
      guidance: 'Gusts over 40mph can unbalance you significantly, especially with a backpack!',
    },
    {
      Icon: Droplets,
      label: 'Precipitation',
      value: hour.probOfPrecipitation,
      unit: '%',
      color: colours.sky,
      explanation: 'The likelihood of getting wet.',
      guidance: "Less than 10% is usually dry. Above 60% means you'll almost certainly need waterproofs.",
    },
    {
      Icon: Eye,
      label: 'Visibility',
      value: (hour.visibility / 1000).toFixed(1),
      unit: 'km',
      color: colours.text,
      explanation: 'How far ahead you can clearly see the view and the path.',
      guidance:
        "Above 10km is crystal clear. Below 1km is 'mountain fog' — have a map and compass to hand, not only GPS.",
    },
    {
      mark: 'UV',
      label: 'UV Index',
      value: hour.uvIndex,
      color: colours.warning,
      explanation: "A measure of the sun's strength. UV rays can pass through clouds.",
      guidance: 'Anything over 3 requires sunscreen. At high altitude you burn faster even if it feels cold!',
    },
    {
      label: 'Humidity',
      value: roundHalfUp(hour.screenRelativeHumidity),
      unit: '%',
      color: colours.text,
      explanation: 'How damp the air feels. Higher humidity often feels misty.',
      guidance:
        'High humidity can mean damp air and poor visibility, but it does not predict cloud base by itself.',
    },
    {
      Icon: Gauge,
      label: 'Pressure',
      value: roundHalfUp(hour.mslp / 100),
      unit: 'hPa',
      color: colours.text,
      explanation: 'Falling pressure usually means a storm; rising means clearing.',
      guidance: 'High (over 1020) brings settled weather. Low (under 1000) brings wind and rain systems.',
    },
    {
      Icon: Wind,
      label: 'Wind Dir.',
      value: from,
      color: colours.text,
      explanation: `The direction the wind is blowing from (coming from the ${from}).`,
      guidance: "It's always easier to walk with the wind at your back — plan your route accordingly!",
    },
  ];
}
