import { VirtualizedList } from 'react-native';
import { expect, it } from 'vitest';
import { placeInOrder, type Rows } from './flatList.web';

const ROWS = 500;
const HEADER = 600;
const HEIGHT = 560;
const GAP = 14;
const SCREEN = 900;

interface List extends Rows {
  setState: () => void;
  _onCellLayout: (event: object, key: string, index: number) => void;
  _scrollMetrics: object;
  _adjustCellsAroundViewport: (props: object, drawn: Range) => Range;
}
interface Range {
  first: number;
  last: number;
}

const props = {
  data: Array.from({ length: ROWS }, (_, id) => ({ id: String(id) })),
  getItem: (data: { id: string }[], at: number) => data[at],
  getItemCount: (data: unknown[]) => data.length,
  renderItem: () => null,
  windowSize: 5,
  maxToRenderPerBatch: 3,
};

it('draws only rows near those in sight, wherever a fast scroll has skipped some', () => {
  const list = new VirtualizedList(props) as unknown as List;
  // It isn't on any screen.
  list.setState = () => {};
  placeInOrder(list);
  const top = (row: number) => HEADER + row * (HEIGHT + GAP);
  for (let row = 0; row < ROWS; row++) {
    const layout = { x: 0, y: top(row), width: 400, height: HEIGHT };
    if (row % 7 < 4) list._onCellLayout({ nativeEvent: { layout } }, String(row), row);
  }
  for (let row = 10; row < ROWS - 10; row++) {
    const offset = top(row);
    list._scrollMetrics = { offset, visibleLength: SCREEN, contentLength: top(ROWS), velocity: 3 };
    const { first, last } = list._adjustCellsAroundViewport(props, { first: row - 4, last: row - 1 });
    expect(first).toBeLessThanOrEqual(row);
    expect(last).toBeGreaterThan(row);
    expect(last - first).toBeLessThan(10);
  }
});
