import type { JsonObject } from '@/lib/api/read';
import {
  FELL_CLASSIFICATION_PRIORITY,
  type FellClassificationFlags,
  isTruthyClassificationFlag,
} from '@/lib/hills/classifications';

/** The flags of the hill lists that a hill is on. All other flags are left out. */
export const readListFlags = (fell: JsonObject): FellClassificationFlags =>
  Object.fromEntries(
    FELL_CLASSIFICATION_PRIORITY.filter((flag) => isTruthyClassificationFlag(fell[flag])).map((flag) => [
      flag,
      true,
    ]),
  );
