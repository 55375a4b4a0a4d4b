import { CLASSIFICATION_ICON_SOURCES } from '@/components/hills/classificationPictures';
import { KNOWN_CLASSIFICATION_KEYS } from '@/lib/hills/classifications';
import { TOPS } from '@/lib/maps/hillsInView';
import {
  NATIVE_CAIRN_ICON_SCALE,
  NATIVE_CAIRN_ICON_SOURCE_PX,
  NATIVE_FELL_TIERS,
  type NativeFellTier,
} from '@/lib/maps/labelStyles';
import { MAP_FONT_BOLD, MAP_FONT_REGULAR } from '@/lib/maps/styleCleaning';
import type { MapExpression, MapFilter, MapLayer } from '@/platform/mapView.types';

/** The icons of the hill lists, by the names that hills have in `displayClass`. */
export const CLASSIFICATION_ICON_IMAGES = Object.fromEntries(
  KNOWN_CLASSIFICATION_KEYS.map((key) => [key, CLASSIFICATION_ICON_SOURCES.get(key)!]),
);

/** The icon files have a higher resolution than the marks on the map. */
const PICTURE_PX = 144;
const MARK_SCALE = (NATIVE_CAIRN_ICON_SCALE * NATIVE_CAIRN_ICON_SOURCE_PX) / PICTURE_PX;

const FELL_DISPLAY_CLASS_EXPRESSION: MapExpression = ['get', 'displayClass'];
const FELL_ICON_MATCH_EXPRESSION: MapExpression = [
  'match',
  FELL_DISPLAY_CLASS_EXPRESSION,
  [...KNOWN_CLASSIFICATION_KEYS],
  FELL_DISPLAY_CLASS_EXPRESSION,
  'wainwright',
];
const HIGHER_FIRST: MapExpression = ['-', 0, ['get', 'metres']];
const IS_TOP: MapExpression = ['in', FELL_DISPLAY_CLASS_EXPRESSION, ['literal', [...TOPS]]];
const IS_CLUSTER: MapFilter = ['has', 'point_count'];
const IS_HILL: MapFilter = ['!', ['has', 'point_count']];

const inTier = ({ minH, maxH, topsOnly }: NativeFellTier): MapFilter => [
  'all',
  topsOnly ? IS_TOP : ['!', IS_TOP],
  ['>', ['get', 'metres'], minH || -1],
  ['<=', ['get', 'metres'], maxH],
];

const FADE_ZOOMS = 0.5;
const DOTS_PX = 8;

/** Marks fade in as the user zooms in. They are fully visible at their tier's `minzoom`. */
const fadeIn = (zoom: number): MapExpression => [
  'interpolate',
  ['linear'],
  ['zoom'],
  zoom - FADE_ZOOMS,
  0.18,
  zoom,
  1,
];

interface HillLabelStyle {
  textColor: string;
  textHaloColor: string;
  textHaloWidth: number;
}

const namePaint = ({ textColor, textHaloColor, textHaloWidth }: HillLabelStyle) => ({
  'text-color': textColor,
  'text-halo-color': textHaloColor,
  'text-halo-width': textHaloWidth,
});

/** Places the label below the mark. A hill that is on several lists also needs room for the dots. */
const belowMark = ({ toff, tsz }: NativeFellTier): MapExpression => [
  'case',
  ['in', ['coalesce', ['get', 'class2'], ''], ['literal', ['']]],
  ['literal', [0, toff * 0.85]],
  ['literal', [0, toff * 0.85 + DOTS_PX / tsz]],
];

const hillLayer = (idPrefix: string, tier: NativeFellTier, names: HillLabelStyle): MapLayer => ({
  id: idPrefix + tier.id,
  type: 'symbol',
  minzoom: tier.minzoom - FADE_ZOOMS,
  filter: inTier(tier),
  layout: {
    'icon-image': FELL_ICON_MATCH_EXPRESSION,
    'icon-size': tier.sz * MARK_SCALE,
    'icon-padding': [4],
    'icon-allow-overlap': ['step', ['zoom'], false, tier.textMinzoom, true],
    'text-field': ['step', ['zoom'], '', tier.textMinzoom, ['get', 'name']],
    'text-font': [MAP_FONT_REGULAR],
    'text-size': tier.tsz,
    'text-offset': belowMark(tier),
    'text-anchor': 'top',
    'text-padding': 8,
    'text-optional': true,
    'symbol-sort-key': HIGHER_FIRST,
  },
  paint: { 'icon-opacity': fadeIn(tier.minzoom), ...namePaint(names) },
});

/** Higher hills appear at lower zooms and have larger marks. They are placed first where space is short. */
export const hillLayers = (
  idPrefix: string,
  tiers: readonly NativeFellTier[],
  names: HillLabelStyle,
): MapLayer[] => tiers.map((tier) => hillLayer(idPrefix, tier, names));

/** The colours of the dots for hill lists. The lists' badges use other colours. */
const MAP_CLASS_DOT_COLORS: Record<string, string> = {
  wainwright: '#5d7a52',
  munro: '#dd5454',
  corbett: '#c6b344',
  graham: '#743ee4',
  marilyn: '#cf364c',
  hewitt: '#6aa8d4',
  fellranger: '#6466e9',
  birkett: '#62baf3',
  synge: '#da5597',
  nuttall: '#4ca154',
  donald: '#2d679c',
  bridget: '#418fae',
  dales30: '#94ca42',
  simm: '#a28cf3',
  dewey: '#68d1bf',
  ethel: '#da7ff2',
  arderin: '#9fecb1',
  vandeleurlynam: '#418c64',
  sib: '#c1b6f8',
  highland5: '#97a2b6',
  donalddewey: '#86e7d4',
  wainwrightoutlying: '#5d7a52',
  dartmoor300: '#be8861',
  hump: '#aaaaaa',
  munrotop: '#b86b58',
  murdo: '#d05965',
  corbetttop: '#438c50',
  grahamtop: '#574166',
  donaldtop: '#9fbfdf',
  dodd: '#579893',
  furth: '#7bb47b',
  bridge: '#81cee8',
  buxtonlewis: '#44549c',
  clem: '#90d991',
  manxmarilyn: '#9b665a',
  trail100: '#3a8467',
  tump: '#35746e',
};

const buildDotColorExpr = (property: string) =>
  [
    'match',
    ['get', property],
    ...Object.entries(MAP_CLASS_DOT_COLORS).flat(),
    '#94a3b8',
  ] as unknown as MapExpression;

const DOTS = [
  { name: 'dot2', property: 'class2', colour: buildDotColorExpr('class2'), left: -5 },
  { name: 'dot3', property: 'class3', colour: buildDotColorExpr('class3'), left: 5 },
];

/**
 * Dots below a hill's mark: the second list on the left, the third on the right. They only appear at zooms at which
 * every hill has its mark.
 */
const dotLayers = (tier: NativeFellTier): MapLayer[] =>
  DOTS.map(({ name, property, colour, left }) => ({
    id: `fells-${name}-${tier.id}`,
    type: 'circle',
    minzoom: tier.textMinzoom,
    filter: ['all', inTier(tier), ['!=', ['coalesce', ['get', property], ''], '']] as MapFilter,
    paint: {
      'circle-radius': 4,
      'circle-color': colour,
      'circle-stroke-width': 1.5,
      'circle-stroke-color': 'rgba(0,0,0,0.9)',
      'circle-translate': [
        left,
        Math.round((NATIVE_CAIRN_ICON_SOURCE_PX / 2) * tier.sz * NATIVE_CAIRN_ICON_SCALE + 4),
      ],
      'circle-translate-anchor': 'viewport',
    },
  }));

/** The layers for hills, including the dots for their other lists. */
export const fellLayers = (names: HillLabelStyle): MapLayer[] =>
  NATIVE_FELL_TIERS.flatMap((tier) => [hillLayer('fells-icon-', tier, names), ...dotLayers(tier)]);

const SUMMITED = '#10b981';
const REMAINING = '#64748b';

const ring = (status: string, width: number, colour: string): MapLayer => ({
  id: `summit-progress-ring-${status}`,
  type: 'circle',
  filter: ['all', IS_HILL as MapExpression, ['==', ['get', 'progress_status'], status]],
  paint: {
    'circle-radius': 23,
    'circle-color': 'rgba(0,0,0,0)',
    'circle-stroke-width': width,
    'circle-stroke-color': colour,
  },
});

/** Cluster settings that also count the climbed hills of each cluster. */
export const PROGRESS_CLUSTERS = {
  cluster: true,
  clusterRadius: 38,
  clusterMaxZoom: 10,
  clusterProperties: {
    summited_count: ['+', ['case', ['==', ['get', 'progress_status'], 'summited'], 1, 0]],
  },
};

export const progressLayers = (names: HillLabelStyle): MapLayer[] => [
  {
    id: 'summit-progress-clusters',
    type: 'circle',
    filter: IS_CLUSTER,
    paint: {
      'circle-radius': ['step', ['get', 'point_count'], 16, 25, 19, 100, 23],
      'circle-color': [
        'case',
        ['==', ['get', 'summited_count'], ['get', 'point_count']],
        SUMMITED,
        ['==', ['get', 'summited_count'], 0],
        REMAINING,
        '#d97706',
      ],
      'circle-stroke-width': 2.5,
      'circle-stroke-color': 'rgba(255,255,255,0.92)',
    },
  },
  {
    id: 'summit-progress-cluster-counts',
    type: 'symbol',
    filter: IS_CLUSTER,
    layout: {
      'text-field': [
        'concat',
        ['to-string', ['get', 'summited_count']],
        '/',
        ['to-string', ['get', 'point_count']],
      ],
      'text-font': [MAP_FONT_BOLD],
      'text-size': 10,
      'text-allow-overlap': true,
      'text-ignore-placement': true,
    },
    paint: { 'text-color': '#ffffff' },
  },
  ring('summited', 2.75, SUMMITED),
  ring('remaining', 2, REMAINING),
  {
    id: 'summit-progress-icon',
    type: 'symbol',
    filter: IS_HILL,
    layout: {
      'icon-image': FELL_ICON_MATCH_EXPRESSION,
      'icon-size': MARK_SCALE,
      'icon-allow-overlap': ['step', ['zoom'], false, 13, true],
      'icon-padding': [4],
      'text-field': ['step', ['zoom'], '', 13, ['get', 'name']],
      'text-font': [MAP_FONT_REGULAR],
      'text-size': 11,
      'text-padding': 8,
      'text-offset': [0, 1.65],
      'text-anchor': 'top',
      'text-optional': true,
      'symbol-sort-key': HIGHER_FIRST,
    },
    paint: {
      'icon-opacity': ['match', ['get', 'progress_status'], 'remaining', 0.48, 1],
      ...namePaint(names),
    },
  },
];

export const tumpLayers = (names: HillLabelStyle): MapLayer[] => [
  {
    id: 'fells-tump-dot',
    type: 'circle',
    minzoom: 13,
    paint: {
      'circle-radius': 5,
      'circle-color': '#8b7355',
      'circle-stroke-width': 1,
      'circle-stroke-color': 'rgba(255,255,255,0.4)',
      'circle-opacity': 0.8,
    },
  },
  {
    id: 'fells-tump-label',
    type: 'symbol',
    minzoom: 14,
    layout: {
      'text-field': ['get', 'name'],
      'text-font': [MAP_FONT_REGULAR],
      'text-size': 9,
      'text-padding': 6,
      'text-offset': [0, 1.2],
      'text-anchor': 'top',
      'text-optional': true,
    },
    paint: namePaint(names),
  },
];
