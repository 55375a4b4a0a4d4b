import type { LucideIcon } from 'lucide-react-native';
import Activity from 'lucide-react-native/icons/activity';
import BookOpen from 'lucide-react-native/icons/book-open';
import Mountain from 'lucide-react-native/icons/mountain';
import type { BadgeKey } from '@/lib/activities/labels';
import { ACTIVITY_TYPE_ICONS } from './activityTypeIcons';

/** Icons in the badges of saved activities. Some differ from those in the recorder. */
export const BADGE_ICONS: Record<BadgeKey, LucideIcon> = {
  ...ACTIVITY_TYPE_ICONS,
  trail_running: Mountain,
  indoor_climbing: Activity,
  outdoor_climbing: Activity,
  journal: BookOpen,
};
