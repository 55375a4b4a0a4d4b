import { VirtualizedList } from 'react-native';
import { expect, it } from 'vitest';
import { type ListInternals, renderOnlyNearbyRows } from './flatList.web';

const ROWS = 500;
const HEADER = 600;
const HEIGHT = 560;
const GAP = 14;
/** One and a half rows. So the visible rows and the extra ones above them can both begin in a gap. */
const SCREEN = 1.5 * (HEIGHT + GAP);

interface List extends ListInternals {
  setState: () => void;
  _onCellLayout: (event: object, key: string, index: number) => void;
  _scrollMetrics: object;
}

const props = {
  data: Array.from({ length: ROWS }, (_, id) => ({ id: String(id) })),
  getItem: (data: { id: string }[], at: number) => data[at],
  getItemCount: () => ROWS,
  renderItem: () => null,
  windowSize: 5,
  maxToRenderPerBatch: 3,
};

it('draws only rows near those in sight, wherever a fast scroll has skipped some', () => {
  const list = new VirtualizedList(props) as unknown as List;
  // The list isn't mounted, so it can't update its state.
  list.setState = () => {};
  renderOnlyNearbyRows(list);
  const top = (row: number) => HEADER + row * (HEIGHT + GAP);
  for (let row = 0; row < ROWS; row++) {
    const layout = { x: 0, y: top(row), width: 400, height: HEIGHT };
    if (row % 7 < 5) list._onCellLayout({ nativeEvent: { layout } }, String(row), row);
  }
  for (let offset = top(10); offset < top(ROWS - 10); offset += 5) {
    const row = Math.floor((offset - HEADER) / (HEIGHT + GAP));
    list._scrollMetrics = { offset, visibleLength: SCREEN, contentLength: top(ROWS), velocity: 3 };
    const { first, last } = list._adjustCellsAroundViewport(props, { first: row - 4, last: row - 1 });
    if (first > row + 1 || last <= row || last - first > 9) expect.fail(`At row ${row}: ${first} to ${last}`);
  }
});
