import type { LucideIcon } from 'lucide-react-native';
import ChartColumn from 'lucide-react-native/icons/chart-column';
import Download from 'lucide-react-native/icons/download';
import FileUp from 'lucide-react-native/icons/file-up';
import Layers from 'lucide-react-native/icons/layers';
import MapIcon from 'lucide-react-native/icons/map';
import MapPin from 'lucide-react-native/icons/map-pin';
import MoveDiagonal from 'lucide-react-native/icons/move-diagonal';
import Navigation from 'lucide-react-native/icons/navigation';
import Pencil from 'lucide-react-native/icons/pencil';
import Play from 'lucide-react-native/icons/play';
import RouteIcon from 'lucide-react-native/icons/route';
import Save from 'lucide-react-native/icons/save';
import Search from 'lucide-react-native/icons/search';
import ShieldAlert from 'lucide-react-native/icons/shield-alert';
import X from 'lucide-react-native/icons/x';
import { CairnIcon } from '@/components/ui/CairnIcon';
import type { TutorialPage } from '@/components/ui/Tutorial';

type Icon = LucideIcon | typeof CairnIcon;

export interface MapHelpFeature {
  Icon: Icon;
  /** Two icons to compare, shown side by side instead of `Icon`. */
  signs?: [Icon: Icon, colour: string][];
  label: string;
  colour: string;
  description: string;
}

export interface MapHelpPage extends TutorialPage {
  /** If absent, the page shows the hill lists. */
  features?: MapHelpFeature[];
}

const feature = (Icon: Icon, label: string, colour: string, description: string): MapHelpFeature => ({
  Icon,
  label,
  colour,
  description,
});

export const HELP_PAGES: readonly MapHelpPage[] = [
  {
    eyebrow: 'THE SCARROWDEN MAP',
    title: 'Start with the four controls you will use most.',
    intro:
      'Search for somewhere, explore the fells, choose map layers or start planning a route. The map keeps its place when you come back to it.',
    features: [
      feature(Search, 'Search', '#38bdf8', 'Find a fell, place, postcode or landmark.'),
      feature(CairnIcon, 'Fells', '#86a67b', 'Choose which hill lists are visible and check your progress.'),
      feature(Layers, 'Layers', '#a78bfa', 'Switch the map style and manage offline areas.'),
      feature(RouteIcon, 'Route', '#10b981', 'Start a new route, or resume the draft shown on the map.'),
    ],
  },
  {
    eyebrow: 'MOVING AROUND',
    title: 'Pan with one finger. Pinch with two.',
    intro:
      'Drag to move and pinch to zoom. The location button takes you back to where you are; the route button beside it takes you back to your plotted route.',
    features: [
      feature(
        MapIcon,
        'Give tiles a moment',
        '#38bdf8',
        'If you move the map very quickly, wait a moment for the detail to catch up.',
      ),
      feature(
        MapPin,
        'Tap, do not hold',
        '#fb923c',
        'Tap to select a marker. Press and hold to start a route or add to it.',
      ),
    ],
  },
  {
    eyebrow: 'FINDING SOMEWHERE',
    title: 'Search works for summits and ordinary places.',
    intro:
      'Open Search and type a name. Choose a fell to jump to its cairn, or a place or postcode to move the map there.',
    features: [
      feature(CairnIcon, 'Fells', '#86a67b', 'Try the name of a summit, such as Scafell Pike or Ben Nevis.'),
      feature(MapPin, 'Places', '#fb923c', 'Search a town, village, postcode, car park or landmark.'),
      feature(
        RouteIcon,
        'Use it in a route',
        '#10b981',
        'Find the place first, then press Route and tap the place to make it a waypoint.',
      ),
    ],
  },
  {
    eyebrow: 'FELLS AND HILL LISTS',
    title: 'Every cairn colour has a meaning.',
    intro:
      'Fells turns hill lists on and off. If a summit is on several lists, its cairn has the colour of its main list, and small dots stand for the others.',
  },
  {
    eyebrow: 'PLANNING A ROUTE',
    title: 'Add points in the order you want to visit them.',
    intro:
      'Press Route, then tap the map, a cairn or a car park. The draft bar keeps the route’s name and key figures in view; Edit opens the waypoints and settings.',
    features: [
      feature(Pencil, 'Rename a waypoint', '#8da09a', 'Tap the pencil to give a point a more useful name.'),
      feature(
        RouteIcon,
        'Change one leg',
        '#10b981',
        'Tap the symbol beside a waypoint to change only the leg that leads to it.',
      ),
      feature(
        X,
        'Undo or remove',
        '#f87171',
        'Undo your last change, or remove a single point with its\u00a0×.',
      ),
    ],
  },
  {
    eyebrow: 'WHEN THERE IS NO PATH',
    title: 'Use a straight line for the odd off-path section.',
    intro:
      'The Next leg control normally follows mapped paths. Change it before you add a summit or another point that no mapped path reaches.',
    features: [
      feature(
        RouteIcon,
        'Follow paths',
        '#86a67b',
        'The next leg follows paths and tracks. This is the normal setting.',
      ),
      feature(
        MoveDiagonal,
        'Straight line',
        '#fb923c',
        'The next leg is a straight orange line. Switch back to Follow paths once you are back on a path.',
      ),
      {
        ...feature(
          RouteIcon,
          'Check the symbol',
          '#8da09a',
          'The symbol beside each waypoint shows whether the leg to it follows paths or is a straight line.',
        ),
        signs: [
          [RouteIcon, '#86a67b'],
          [MoveDiagonal, '#fb923c'],
        ],
      },
    ],
  },
  {
    eyebrow: 'MAPS FOR THE HILLS',
    title: 'Choose a layer and prepare before signal disappears.',
    intro:
      'Layers switches between Scarrowden’s map styles and satellite imagery. Download the area you need while your connection is still reliable.',
    features: [
      feature(
        Download,
        'Offline areas',
        '#86a67b',
        'Select an area that covers your whole walk, and let the download finish before you leave.',
      ),
      feature(
        Layers,
        'Check it offline',
        '#38bdf8',
        'Before you go, switch to flight mode and check that the downloaded map opens.',
      ),
    ],
  },
  {
    eyebrow: 'CHECK THE DAY AHEAD',
    title: 'Look beyond the distance.',
    intro:
      'A short route can still be a hard day. Check the climbing, the descent, the estimated time and the shape of the elevation profile before you rely on the plan.',
    features: [
      feature(
        RouteIcon,
        'Distance and time',
        '#a78bfa',
        'Both update whenever you change the route. The time is an estimate, not a promise.',
      ),
      feature(
        MoveDiagonal,
        'Ascent and descent',
        '#5fce85',
        'How far you go up and down over the whole route.',
      ),
      feature(
        ChartColumn,
        'Elevation profile',
        '#86a67b',
        'Read it from left to right. Sharp rises and falls deserve a closer look on the map.',
      ),
    ],
  },
  {
    eyebrow: 'KEEP THE ROUTE',
    title: 'Save it, export it, or open an earlier plan.',
    intro:
      'Use the actions at the bottom of the planner. Give saved routes a useful name, so they are easy to find in My Trails.',
    features: [
      feature(Save, 'Save', '#86a67b', 'Keep the planned route in your account.'),
      feature(
        Download,
        'Export GPX',
        '#67c8df',
        'Make a file for a compatible GPS device or another mapping service.',
      ),
      feature(
        FileUp,
        'Load route',
        '#a78bfa',
        'Open a saved route or import a GPX file, and carry on planning.',
      ),
    ],
  },
  {
    eyebrow: 'TAKE IT WITH YOU',
    title: 'Start the activity from the planned route.',
    intro:
      'Press Start Activity when you are ready to record. The route stays on the live map while Scarrowden follows your position and records the day.',
    features: [
      feature(
        Play,
        'Start Activity',
        '#86a67b',
        'Open the recorder with your planned route ready to follow.',
      ),
      feature(
        Navigation,
        'Location',
        '#38bdf8',
        'Allow precise location, and wait for a reliable GPS fix before you set off.',
      ),
      feature(
        Download,
        'Keep a backup',
        '#fbbf24',
        'Download the map while you have signal, and carry another way to navigate.',
      ),
    ],
  },
  {
    eyebrow: 'BEFORE YOU SET OFF',
    title: 'Treat a planned line as a guide, not a guarantee.',
    intro:
      'Zoom in on straight lines and Shortest sections: they may cross steep, private or inaccessible ground. Check the weather, carry another way to navigate, and tell someone your plan.',
    features: [
      feature(
        Download,
        'Save or export',
        '#86a67b',
        'Keep the route in My Trails, or export a GPX file for another device.',
      ),
      feature(
        ShieldAlert,
        'Use your judgement',
        '#fbbf24',
        'Conditions, access and paths can change after you plan a route.',
      ),
    ],
  },
];

export const HELP_LISTS: readonly [key: string, label: string, description: string][] = [
  ['wainwright', 'Wainwright', 'The 214 Lake District fells'],
  ['munro', 'Munro', 'Scottish mountains over 3,000 ft'],
  ['corbett', 'Corbett', 'Scottish hills from 2,500–3,000 ft'],
  ['graham', 'Graham', 'Scottish hills from 2,000–2,500 ft'],
  ['marilyn', 'Marilyn', 'Hills with at least 150 m prominence'],
  ['hewitt', 'Hewitt', 'English and Welsh hills over 2,000 ft with 30 m drop'],
  ['fellranger', 'Fellranger', 'Lake District fells in the Fellranger guides'],
  ['birkett', 'Birkett', 'Lake District tops of the Birkett list'],
  ['synge', 'Synge', 'Lake District summits of the Synge list'],
  ['nuttall', 'Nuttall', 'English and Welsh hills over 2,000 ft'],
  ['donald', 'Donald', 'Scottish Lowland hills over 2,000 ft'],
];
