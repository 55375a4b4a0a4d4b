import type { Milestone } from './ladders';

/** How far a value has come on a ladder of milestones. */
interface MilestoneProgress<Rung> {
  passed: Rung[];
  next: Rung | null;
  /** The progress from the last rung reached to the next one, in percent. */
  pct: number;
  prevVal: number;
  nextVal: number;
}

export function getMilestoneProgress<Key extends string>(
  value: number,
  ladder: readonly Milestone<Key>[],
  key: Key,
): MilestoneProgress<Milestone<Key>> {
  const passed = ladder.filter((rung) => rung[key] <= value);
  const next = ladder.find((rung) => rung[key] > value) ?? null;
  const prevVal = passed.at(-1)?.[key] ?? 0;
  const nextVal = next?.[key] ?? passed.at(-1)?.[key] ?? 1;
  const pct = next ? Math.min(100, ((value - prevVal) / (nextVal - prevVal)) * 100) : 100;
  return { passed, next, pct, prevVal, nextVal };
}
