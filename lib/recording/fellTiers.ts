import { type NativeFellTier, tiersWithMarks } from '@/lib/maps/labelStyles';

const tier = tiersWithMarks((size) => 48 * size * 0.8);

/** Which hills the live map shows at which zoom. Their marks are a little smaller than on the main map. */
export const FELL_LABEL_TIERS: readonly NativeFellTier[] = [
  tier('t0', 8, [1000, 9999], 0.9, 12, 10),
  tier('t1', 9, [930, 9999], 0.9, 12, 10),
  tier('t2', 10, [850, 930], 0.8, 11, 11),
  tier('t3', 11, [750, 850], 0.7, 11, 12),
  tier('t4', 12, [600, 750], 0.6, 10, 12.5),
  tier('t5', 12, [400, 600], 0.55, 10, 13),
  tier('t6', 12, [0, 400], 0.5, 10, 14),
  tier('t7', 14, [0, 9999], 0.45, 9, 15, true),
];
