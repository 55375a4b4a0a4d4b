import { FlatList as PlainFlatList } from 'react-native';

interface Place {
  offset: number;
  length: number;
  /** Only set for a row that has been measured at this place. */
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

/** Private members of React Native Web's list, which aren't part of its types. */
export interface ListInternals {
  _highestMeasuredFrameIndex: number;
  _getFrameMetrics: (index: number, props: Props) => Place | undefined;
  __getFrameMetricsApprox: (index: number, props: Props) => Place;
  /** Chooses the rows to render next. */
  _adjustCellsAroundViewport: (props: Props, drawn: Range) => Range;
}

/**
 * React Native Web guesses the offset of a row that hasn't been rendered yet from the average row height. It
 * ignores the header and the gaps. After a fast scroll, such guesses lie out of order among the measured
 * offsets. The search for the visible rows then returns hundreds of rows, which are all rendered at once. So
 * this calculates the offset from the nearest measured row above.
 */
function placeInOrder(rows: ListInternals) {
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
 * If a gap between two rows is at the edge of the screen, the search for the visible rows finds nothing
 * there, and starts from the first row of the list. So the search gets rows that reach down to the next one.
 * Everything else needs their real heights.
 */
function searchWithoutGaps(rows: ListInternals) {
  const choose = rows._adjustCellsAroundViewport;
  const withoutGaps: ListInternals = Object.create(rows);
  withoutGaps.__getFrameMetricsApprox = (index, props) => {
    const place = rows.__getFrameMetricsApprox(index, props);
    if (index + 1 >= props.getItemCount(props.data)) return place;
    return { ...place, length: rows.__getFrameMetricsApprox(index + 1, props).offset - place.offset };
  };
  rows._adjustCellsAroundViewport = (props, drawn) => choose.call(withoutGaps, props, drawn);
}

export function renderOnlyNearbyRows(rows: ListInternals) {
  placeInOrder(rows);
  searchWithoutGaps(rows);
}

/** React Native's list. Even during a fast scroll, it renders only rows near the visible ones. */
export class FlatList<Item> extends PlainFlatList<Item> {
  override componentDidMount() {
    renderOnlyNearbyRows((this as unknown as { _listRef: ListInternals })._listRef);
  }
}
