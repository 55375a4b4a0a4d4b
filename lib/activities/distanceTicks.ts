/** The first distance above 0, or 1 when there is none. */
export const firstPositiveDistanceKm = (...values: (number | undefined)[]): number =>
  values.find((value) => value !== undefined && value > 0) ?? 1;

interface Tick {
  /** Kilometres from the start. */
  value: number;
  label: string;
}

/** Evenly spaced marks for a distance axis: 2.4 km gives 0, 1.2 and 2.4. */
export function buildDistanceAxisTicks(totalKm: number, max = 6): Tick[] {
  const km = firstPositiveDistanceKm(totalKm);
  const count = Math.max(2, Math.min(Math.floor(km) + 1, max));
  const step = km / (count - 1);
  const isUneven = step < 1 || Math.abs(km - Math.round(km)) > 0.05;
  return Array.from({ length: count }, (_, k) => ({
    value: step * k,
    label: (step * k).toFixed(isUneven ? 1 : 0).replace(/\.0$/, ''),
  }));
}
