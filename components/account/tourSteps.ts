import type { LucideIcon } from 'lucide-react-native';
import Activity from 'lucide-react-native/icons/activity';
import BookHeart from 'lucide-react-native/icons/book-heart';
import Check from 'lucide-react-native/icons/check';
import Compass from 'lucide-react-native/icons/compass';
import FileUp from 'lucide-react-native/icons/file-up';
import Footprints from 'lucide-react-native/icons/footprints';
import Images from 'lucide-react-native/icons/images';
import LockKeyhole from 'lucide-react-native/icons/lock-keyhole';
import MapPin from 'lucide-react-native/icons/map-pin';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Mountain from 'lucide-react-native/icons/mountain';
import Route from 'lucide-react-native/icons/route';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import Trophy from 'lucide-react-native/icons/trophy';
import Users from 'lucide-react-native/icons/users';
import type { TutorialPage } from '@/components/ui/Tutorial';

export interface TourStep extends TutorialPage {
  items: { icon: LucideIcon; label: string; copy: string }[];
  tip?: { icon: LucideIcon; copy: string };
}

const UPLOAD_A_FILE = {
  icon: FileUp,
  label: 'Upload a file',
  copy: 'Bring in GPX, TCX or FIT data and check the details before saving.',
};
const ADD_THE_STORY = {
  icon: BookHeart,
  label: 'Add the story',
  copy: 'Give the day a useful name, add notes and photos, then choose its privacy.',
};
const PRIVACY_ZONES = {
  icon: ShieldCheck,
  copy: 'Privacy zones hide sensitive starts and finishes when an activity is shared.',
};

const RECORD: TourStep = {
  eyebrow: 'On the hill or back at home',
  title: 'Record it live, or bring in the file you already have.',
  intro:
    'Use the centre record button when you want Scarrowden to follow the day. If another watch or app recorded it, upload the activity file instead.',
  items: [
    {
      icon: Activity,
      label: 'Record live',
      copy: 'Choose the activity, wait for a GPS fix and keep the recording screen running for the day.',
    },
    UPLOAD_A_FILE,
    ADD_THE_STORY,
  ],
  tip: PRIVACY_ZONES,
};

const UPLOAD_ONLY: TourStep = {
  eyebrow: 'Back at home',
  title: 'Bring in the activity file you already have.',
  intro:
    'Live recording is temporarily unavailable for this account. You can still upload an activity from your watch or another app, then keep the story together in Scarrowden.',
  items: [
    UPLOAD_A_FILE,
    ADD_THE_STORY,
    {
      icon: Route,
      label: 'Plan the next one',
      copy: 'Use the map to build a route, save it or export its GPX before you go.',
    },
  ],
  tip: PRIVACY_ZONES,
};

export const tourSteps = (canRecordLive: boolean): TourStep[] => [
  {
    eyebrow: 'A quick look round',
    title: 'Start with the bits you’ll actually use.',
    intro:
      'Scarrowden is built around three simple ideas: explore what is out there, keep your own trail record, and dip into the community when it helps.',
    items: [
      {
        icon: MapPin,
        label: 'Map',
        copy: 'Search fells, check classifications and sketch out a route before you go.',
      },
      {
        icon: Footprints,
        label: 'My Trails',
        copy: 'Your activities, photos, summit log and progress all live here.',
      },
      {
        icon: Users,
        label: 'Community',
        copy: 'See the days out people choose to share, or follow friends you know.',
      },
    ],
    tip: {
      icon: Compass,
      copy: 'Regions, Guides and the Mountain Forum are there when you want inspiration, local context or a second opinion.',
    },
  },
  {
    eyebrow: 'Before you head out',
    title: 'Plan the route before you pull the boots on.',
    intro:
      'Open the Map, switch to Route, then add a start and the places you want to visit. Scarrowden works out the distance, ascent and estimated time as you go.',
    items: [
      {
        icon: MapPin,
        label: 'Pick a sensible start',
        copy: 'Search for a place or tap the map to put down your first point.',
      },
      {
        icon: Route,
        label: 'Add each leg',
        copy: 'Leave the route magnet on for mapped paths, or turn it off for one pathless section.',
      },
      {
        icon: Check,
        label: 'Check and save it',
        copy: 'Review the profile and waypoints, then save the route or export the GPX.',
      },
    ],
  },
  canRecordLive ? RECORD : UPLOAD_ONLY,
  {
    eyebrow: 'Your personal record',
    title: 'My Trails is where it starts to feel like yours.',
    intro:
      'Every activity adds another piece to the record: routes, summits, photos, little memories and the progress you only notice when it is all together.',
    items: [
      {
        icon: Activity,
        label: 'Activities',
        copy: 'Open any day out again, see the route and check the numbers behind it.',
      },
      {
        icon: Mountain,
        label: 'Summits',
        copy: 'Watch your fell lists fill up, from Wainwrights to the larger UK classifications.',
      },
      {
        icon: Images,
        label: 'Memories',
        copy: 'Keep the photos and notes that make a route feel like your route.',
      },
      {
        icon: Trophy,
        label: 'Challenges',
        copy: 'Follow distance, elevation, activity and summit goals without a spreadsheet.',
      },
    ],
  },
  {
    eyebrow: 'The social side is up to you',
    title: 'Share a bit, ask a bit, or keep it quiet.',
    intro:
      'Scarrowden can be a private journal, a way to follow friends, or somewhere to learn from people who know the hills well.',
    items: [
      {
        icon: Users,
        label: 'Community',
        copy: 'Follow people you know and see only the activities they choose to share.',
      },
      {
        icon: MessageCircle,
        label: 'Messages and forum',
        copy: 'Share routes privately, arrange a walk, or ask the wider community for advice.',
      },
      {
        icon: LockKeyhole,
        label: 'Your privacy',
        copy: 'Choose who can find you and whether new recordings and imports start private.',
      },
    ],
    tip: {
      icon: Check,
      copy: 'That is Scarrowden in a nutshell. You can reopen this tour from Settings at any time.',
    },
  },
];
