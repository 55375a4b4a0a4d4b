import { roundHalfUp } from '@/lib/ui/format';
import type { ElevationSample } from './types';

const MARGIN = { top: 10, right: 8, bottom: 24, left: 42 };
const PLOT_HEIGHT = 90;
const MIN_WIDTH = 240;
const LABEL_GAP = 4;
/** From a label's middle down to its baseline. */
const LABEL_DROP = 4;

export const PROFILE_HEIGHT = MARGIN.top + PLOT_HEIGHT + MARGIN.bottom;

const FLOOR = MARGIN.top + PLOT_HEIGHT;

/** The shapes of a walk's elevation chart. The samples are spread evenly over the width. */
export function elevationProfile(samples: readonly ElevationSample[], roomWidth: number) {
  const first = samples[0];
  if (!first || samples.length < 2) return null;
  const width = Math.max(MIN_WIDTH, roomWidth);
  const right = width - MARGIN.right;
  let [lowest, highest] = [first.ele, first.ele];
  for (const { ele } of samples) {
    if (ele < lowest) lowest = ele;
    if (ele > highest) highest = ele;
  }
  const range = highest - lowest || 1;
  const heightOf = (ele: number) => FLOOR - ((ele - lowest) / range) * PLOT_HEIGHT;
  const step = (right - MARGIN.left) / (samples.length - 1);
  const points = samples.map(({ ele }, index) => `${MARGIN.left + index * step},${heightOf(ele)}`);

  return {
    width,
    line: `M${points.join('L')}`,
    area: `M${MARGIN.left},${FLOOR}L${points.join('L')}L${right},${FLOOR}Z`,
    newest: { x: right, y: heightOf(samples.at(-1)!.ele) },
    grid: [0, 0.5, 1].map((share) => ({ x1: MARGIN.left, x2: right, y: FLOOR - share * PLOT_HEIGHT })),
    labels: [lowest, lowest + range / 2, highest].map((ele, index) => ({
      index,
      text: `${roundHalfUp(ele)}m`,
      x: MARGIN.left - LABEL_GAP,
      y: heightOf(ele) + LABEL_DROP,
    })),
  };
}
