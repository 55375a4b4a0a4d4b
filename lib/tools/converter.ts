export interface UnitConversion {
  key: string;
  label: string;
  unitA: string;
  unitB: string;
  toB: (value: number) => number;
  toA: (value: number) => number;
}

const byFactor = (factor: number) => ({
  toB: (value: number) => value * factor,
  toA: (value: number) => value / factor,
});

export const UNIT_CONVERSIONS: readonly UnitConversion[] = [
  { key: 'distance', label: 'Distance', unitA: 'km', unitB: 'miles', ...byFactor(0.621371) },
  { key: 'elevation', label: 'Elevation', unitA: 'metres', unitB: 'feet', ...byFactor(3.28084) },
  { key: 'weight', label: 'Weight', unitA: 'kg', unitB: 'lbs', ...byFactor(2.20462) },
  { key: 'speed', label: 'Speed', unitA: 'km/h', unitB: 'mph', ...byFactor(0.621371) },
  {
    key: 'temperature',
    label: 'Temperature',
    unitA: '°C',
    unitB: '°F',
    toB: (value) => (value * 9) / 5 + 32,
    toA: (value) => ((value - 32) * 5) / 9,
  },
];

interface QuickReferenceRow {
  label: string;
  a: string;
}

export const QUICK_REFERENCE: readonly QuickReferenceRow[] = [
  { label: '1 mile', a: '1.609 km' },
  { label: '1000 ft', a: '304.8 m' },
  { label: '2000 ft', a: '609.6 m' },
  { label: '3000 ft', a: '914.4 m' },
  { label: '978m (Scafell Pike)', a: '3209 ft' },
  { label: '1345m (Ben Nevis)', a: '4413 ft' },
  { label: '0°C', a: '32°F' },
  { label: '10°C', a: '50°F' },
  { label: '-5°C', a: '23°F' },
];

/**
 * The text for the other field. From "12 km" it reads 12. Empty if there is no number, or if the result is too large to
 * show.
 */
export function convertText(text: string, convert: UnitConversion['toB']): string {
  const value = convert(Number.parseFloat(text));
  return Number.isFinite(value) ? String(Number(value.toPrecision(6))) : '';
}
