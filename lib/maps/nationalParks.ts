import type { LngLat } from '@/lib/geo';

export interface NationalPark {
  name: string;
  label: string;
  bannerColour: string;
  /** Colour of the park's name in the hill lists. */
  accent: string;
  centre: LngLat;
  /** Degrees. */
  radius: number;
  /** How many hills of each list are in the park, by the list's token. */
  listCounts: Readonly<Record<string, number>>;
}

const park = (
  name: string,
  label: string,
  [bannerColour, accent]: [string, string],
  centre: LngLat,
  radius: number,
  listCounts: Record<string, number>,
): NationalPark => ({ name, label, bannerColour, accent, centre, radius, listCounts });

/** The order matters: a place belongs to the first park that matches. */
export const NATIONAL_PARKS: readonly NationalPark[] = [
  park('Cairngorms National Park', 'Cairngorms', ['#60a5fa', '#f59e0b'], [-3.623, 57.076], 0.5, {
    munro: 56,
    corbett: 19,
    graham: 28,
    munrotop: 62,
    corbetttop: 38,
  }),
  park('Loch Lomond & The Trossachs', 'Loch Lomond', ['#22d3ee', '#22d3ee'], [-4.595, 56.215], 0.3, {
    munro: 21,
    corbett: 18,
    graham: 22,
  }),
  park('Lake District National Park', 'Lake District', ['#38bdf8', '#f97316'], [-3.088, 54.46], 0.35, {
    wainwright: 214,
    hewitt: 114,
    fellranger: 230,
    birkett: 528,
    synge: 628,
    simm: 117,
    nuttall: 113,
    dales30: 9,
  }),
  park('Yorkshire Dales National Park', 'Yorkshire Dales', ['#f59e0b', '#f59e0b'], [-2.191, 54.262], 0.35, {
    dales30: 28,
    birkett: 82,
    simm: 45,
    hewitt: 18,
    nuttall: 36,
  }),
  park('Northumberland National Park', 'Northumberland', ['#f87171', '#f87171'], [-2.237, 55.295], 0.3, {
    simm: 18,
    birkett: 12,
  }),
  park('North York Moors National Park', 'North York Moors', ['#c084fc', '#c084fc'], [-0.885, 54.376], 0.3, {
    simm: 9,
    birkett: 5,
  }),
  park('Peak District National Park', 'Peak District', ['#fb923c', '#fb923c'], [-1.783, 53.334], 0.3, {
    simm: 22,
    birkett: 38,
    hewitt: 8,
  }),
  park('Snowdonia National Park', 'Snowdonia', ['#34d399', '#34d399'], [-3.891, 52.918], 0.35, {
    hewitt: 188,
    nuttall: 156,
    birkett: 96,
    synge: 82,
    simm: 48,
  }),
  park('Brecon Beacons National Park', 'Brecon Beacons', ['#a3e635', '#a3e635'], [-3.478, 51.886], 0.3, {
    hewitt: 38,
    nuttall: 28,
    simm: 14,
  }),
  park('Exmoor National Park', 'Exmoor', ['#5d7a52', '#5d7a52'], [-3.605, 51.134], 0.2, {
    simm: 8,
    birkett: 6,
  }),
  park('Dartmoor National Park', 'Dartmoor', ['#c2410c', '#c2410c'], [-3.92, 50.571], 0.2, {
    dartmoor300: 27,
    simm: 12,
  }),
];

export const getNationalPark = ([lng, lat]: LngLat): NationalPark | null =>
  NATIONAL_PARKS.find(({ centre, radius }) => Math.hypot(lng - centre[0], lat - centre[1]) <= radius) ?? null;

/** The park that a hill's area mentions. */
export const parkInText = (area: string): NationalPark | null =>
  NATIONAL_PARKS.find(({ label }) => area.includes(label)) ?? null;
