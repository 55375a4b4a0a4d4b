import type { LucideIcon } from 'lucide-react-native';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import Clock from 'lucide-react-native/icons/clock';
import MapPin from 'lucide-react-native/icons/map-pin';
import Timer from 'lucide-react-native/icons/timer';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import Zap from 'lucide-react-native/icons/zap';
import { colours } from '@/lib/ui/theme';

interface StatDetailKind {
  title: string;
  Icon: LucideIcon;
  colour: string;
}

/** The six statistics that have a page of their own. */
export const STAT_DETAIL_TYPES = {
  distance: { title: 'Distance', Icon: MapPin, colour: colours.violet },
  elevation: { title: 'Elevation', Icon: TrendingUp, colour: colours.mint },
  time: { title: 'Total Time', Icon: Clock, colour: '#f59e0b' },
  climb: { title: 'Biggest Climb', Icon: ArrowUp, colour: '#ec4899' },
  longest: { title: 'Longest Route', Icon: Zap, colour: colours.sky },
  pace: { title: 'Pace', Icon: Timer, colour: '#f97316' },
} satisfies Record<string, StatDetailKind>;

export type StatDetailType = keyof typeof STAT_DETAIL_TYPES;

export const readStatDetailType = (value: string): StatDetailType =>
  Object.hasOwn(STAT_DETAIL_TYPES, value) ? (value as StatDetailType) : 'distance';
