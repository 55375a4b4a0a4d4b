import type { LucideIcon } from 'lucide-react-native';
import Bell from 'lucide-react-native/icons/bell';
import Bookmark from 'lucide-react-native/icons/bookmark';
import Heart from 'lucide-react-native/icons/heart';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Upload from 'lucide-react-native/icons/upload';
import UserCheck from 'lucide-react-native/icons/user-check';
import UserPlus from 'lucide-react-native/icons/user-plus';
import Users from 'lucide-react-native/icons/users';
import type { NotificationIcon } from '@/lib/notifications/kinds';

export const NOTIFICATION_ICONS: Record<NotificationIcon, LucideIcon> = {
  heart: Heart,
  comment: MessageCircle,
  bookmark: Bookmark,
  personPlus: UserPlus,
  personCheck: UserCheck,
  people: Users,
  upload: Upload,
  bell: Bell,
};
