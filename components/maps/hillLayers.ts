import { CLASSIFICATION_ICON_SOURCES } from '@/components/hills/classificationPictures';
import { KNOWN_CLASSIFICATION_KEYS } from '@/lib/hills/classifications';
import { NATIVE_CAIRN_ICON_SCALE, type NativeFellTier } from '@/lib/maps/labelStyles';
import { MAP_FONT_REGULAR } from '@/lib/maps/styleCleaning';
import type { MapExpression, MapFilter, MapLayer } from '@/platform/mapView.types';

/** The hill lists' pictures, by the names that hills carry in `displayClass`. */
export const HILL_PICTURES = Object.fromEntries(
  KNOWN_CLASSIFICATION_KEYS.map((key) => [key, CLASSIFICATION_ICON_SOURCES.get(key)!]),
);

const DISPLAY_CLASS: MapExpression = ['get', 'displayClass'];
const IS_TOP: MapExpression = [
  'in',
  DISPLAY_CLASS,
  ['literal', ['munrotop', 'corbetttop', 'grahamtop', 'donaldtop']],
];

const inTier = ({ minH, maxH, topsOnly }: NativeFellTier): MapFilter => [
  'all',
  topsOnly ? IS_TOP : ['!', IS_TOP],
  ['>', ['get', 'metres'], minH || -1],
  ['<=', ['get', 'metres'], maxH],
];

interface HillLabelStyle {
  textColor: string;
  textHaloColor: string;
  textHaloWidth: number;
}

/** Higher hills appear from further away, with larger marks, and are placed first where room is short. */
export const hillLayers = (
  idPrefix: string,
  tiers: readonly NativeFellTier[],
  { textColor, textHaloColor, textHaloWidth }: HillLabelStyle,
): MapLayer[] =>
  tiers.map((tier) => ({
    id: idPrefix + tier.id,
    type: 'symbol',
    minzoom: tier.minzoom,
    filter: inTier(tier),
    layout: {
      'icon-image': ['match', DISPLAY_CLASS, [...KNOWN_CLASSIFICATION_KEYS], DISPLAY_CLASS, 'wainwright'],
      'icon-size': tier.sz * NATIVE_CAIRN_ICON_SCALE,
      'icon-padding': [4],
      'text-field': ['step', ['zoom'], '', tier.textMinzoom, ['get', 'name']],
      'text-font': [MAP_FONT_REGULAR],
      'text-size': tier.tsz,
      'text-offset': [0, tier.toff * 0.85],
      'text-anchor': 'top',
      'text-padding': 8,
      'text-optional': true,
      'symbol-sort-key': ['-', 0, ['get', 'metres']],
    },
    paint: {
      'text-color': textColor,
      'text-halo-color': textHaloColor,
      'text-halo-width': textHaloWidth,
    },
  }));
