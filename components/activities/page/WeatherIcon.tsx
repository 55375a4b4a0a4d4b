import type { LucideIcon } from 'lucide-react-native';
import Cloud from 'lucide-react-native/icons/cloud';
import CloudDrizzle from 'lucide-react-native/icons/cloud-drizzle';
import CloudLightning from 'lucide-react-native/icons/cloud-lightning';
import CloudRain from 'lucide-react-native/icons/cloud-rain';
import CloudSnow from 'lucide-react-native/icons/cloud-snow';
import CloudSun from 'lucide-react-native/icons/cloud-sun';
import Sun from 'lucide-react-native/icons/sun';
import Wind from 'lucide-react-native/icons/wind';
import { type WeatherKind, weatherKind } from '@/lib/activities/weather';
import { colours } from '@/lib/ui/theme';

const SYMBOLS: Record<WeatherKind, [Icon: LucideIcon, colour: string]> = {
  sun: [Sun, colours.warning],
  sunAndCloud: [CloudSun, colours.muted],
  cloud: [Cloud, colours.muted],
  wind: [Wind, colours.muted],
  drizzle: [CloudDrizzle, colours.sky],
  rain: [CloudRain, colours.sky],
  snow: [CloudSnow, '#e2e8f0'],
  lightning: [CloudLightning, colours.violet],
};

export function WeatherIcon({ code, size = 18 }: { code: number; size?: number }) {
  const [Icon, colour] = SYMBOLS[weatherKind(code)];
  return <Icon size={size} color={colour} strokeWidth={2} />;
}
