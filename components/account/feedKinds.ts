import type { LucideIcon } from 'lucide-react-native';
import BookOpen from 'lucide-react-native/icons/book-open';
import Bookmark from 'lucide-react-native/icons/bookmark';
import Globe from 'lucide-react-native/icons/globe';
import Star from 'lucide-react-native/icons/star';
import Upload from 'lucide-react-native/icons/upload';
import Users from 'lucide-react-native/icons/users';
import Zap from 'lucide-react-native/icons/zap';
import type { AccountFeedKind } from '@/lib/account/feeds';

interface FeedLook {
  label: string;
  Icon: LucideIcon;
  /** What an empty feed shows. */
  title: string;
  text: string;
  /** A button in an empty feed that opens the upload options. */
  button?: { label: string; Icon: LucideIcon };
}

const NO_ACTIVITIES = {
  title: 'No activities yet',
  text: 'Upload a GPX, FIT or TCX file to start your trail story.',
  button: { label: 'Upload Activity', Icon: Upload },
};

/** The feeds on My Trails, in the order of their menu. */
export const FEED_KINDS: Record<AccountFeedKind, FeedLook> = {
  all: { label: 'All', Icon: Globe, ...NO_ACTIVITIES },
  activities: { label: 'Activities', Icon: Zap, ...NO_ACTIVITIES },
  journals: {
    label: 'Journals',
    Icon: BookOpen,
    title: 'No journal entries yet',
    text: 'Create a fell journal to keep your notes, photos and summits together.',
    button: { label: 'Create Journal', Icon: BookOpen },
  },
  group: {
    label: 'Group',
    Icon: Users,
    title: 'No group activities yet',
    text: 'Activities shared with you or completed together will appear here.',
  },
  highlights: {
    label: 'Highlights',
    Icon: Star,
    title: 'No highlights yet',
    text: 'Activities you mark as highlights will appear here.',
  },
  saved: {
    label: 'Saved',
    Icon: Bookmark,
    title: 'No saved activities yet',
    text: 'Save an activity from the feed to find it here later.',
  },
};
