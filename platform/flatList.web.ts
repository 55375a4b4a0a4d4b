import { FlatList as PlainFlatList } from 'react-native';

interface Place {
  offset: number;
  length: number;
  /** Only of a row that has been drawn there. */
  index?: number;
}

interface Range {
  first: number;
  last: number;
}

interface Props {
  data: unknown;
  getItemCount: (data: unknown) => number;
}

/** What the list inside knows of its rows; its types don't tell. */
export interface Rows {
  _highestMeasuredFrameIndex: number;
  _getFrameMetrics: (index: number, props: Props) => Place | undefined;
  __getFrameMetricsApprox: (index: number, props: Props) => Place;
  /** The rows to draw next. */
  _adjustCellsAroundViewport: (props: Props, drawn: Range) => Range;
}

/**
 * A row that hasn't been drawn follows the nearest one before it that has. The browser's list takes every row above it
 * for an average one, without header and gaps. After a fast scroll such guesses lie among the true places, out of order,
 * and the search for the rows in sight comes back with hundreds, which are drawn at once.
 */
function placeInOrder(rows: Rows) {
  const guess = rows.__getFrameMetricsApprox;
  rows.__getFrameMetricsApprox = (index, props) => {
    const place = guess(index, props);
    if (place.index === index) return place;
    for (let at = Math.min(index - 1, rows._highestMeasuredFrameIndex); at >= 0; at--) {
      const drawn = rows._getFrameMetrics(at, props);
      if (drawn?.index !== at) continue;
      return { ...place, offset: drawn.offset + drawn.length + (index - 1 - at) * place.length };
    }
    return place;
  };
}

/**
 * The search for the rows in sight finds nothing in the gap between two rows, and then begins with the first of all. So
 * it is shown rows that reach as far as the next; everything else needs their true heights.
 */
function searchWithoutGaps(rows: Rows) {
  const choose = rows._adjustCellsAroundViewport;
  const withoutGaps: Rows = Object.create(rows);
  withoutGaps.__getFrameMetricsApprox = (index, props) => {
    const place = rows.__getFrameMetricsApprox(index, props);
    if (index + 1 >= props.getItemCount(props.data)) return place;
    return { ...place, length: rows.__getFrameMetricsApprox(index + 1, props).offset - place.offset };
  };
  rows._adjustCellsAroundViewport = (props, drawn) => choose.call(withoutGaps, props, drawn);
}

export function drawOnlyNearRows(rows: Rows) {
  placeInOrder(rows);
  searchWithoutGaps(rows);
}

/** As on the phone, a fast scroll draws only the rows that are near. */
export class FlatList<Item> extends PlainFlatList<Item> {
  override componentDidMount() {
    drawOnlyNearRows((this as unknown as { _listRef: Rows })._listRef);
  }
}
