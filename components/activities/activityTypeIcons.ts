import type { LucideIcon } from 'lucide-react-native';
import Activity from 'lucide-react-native/icons/activity';
import Dog from 'lucide-react-native/icons/dog';
import Footprints from 'lucide-react-native/icons/footprints';
import Mountain from 'lucide-react-native/icons/mountain';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import Zap from 'lucide-react-native/icons/zap';
import type { ActivityTypeKey } from '@/lib/activityTypes';

export const ACTIVITY_TYPE_ICONS: Record<ActivityTypeKey, LucideIcon> = {
  hiking: Mountain,
  walking: Footprints,
  running: Zap,
  trail_running: TrendingUp,
  dog_walk: Dog,
  canicross: Dog,
  indoor_climbing: Mountain,
  outdoor_climbing: Mountain,
  unknown: Activity,
};
