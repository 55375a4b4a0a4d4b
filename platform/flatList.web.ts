import { FlatList as PlainFlatList } from 'react-native';

interface Place {
  offset: number;
  length: number;
  /** Only of a row that has been drawn there. */
  index?: number;
}

/** What the list inside knows of its rows; its types don't tell. */
export interface Rows {
  _highestMeasuredFrameIndex: number;
  _getFrameMetrics: (index: number, props: unknown) => Place | undefined;
  __getFrameMetricsApprox: (index: number, props: unknown) => Place;
}

/**
 * A row that hasn't been drawn follows the nearest one before it that has. The browser's list takes every row above it
 * for an average one, without header and gaps. After a fast scroll such guesses lie among the true places, out of order,
 * and the search for the rows in sight comes back with hundreds, which are drawn at once.
 */
export function placeInOrder(rows: Rows) {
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

/** As on the phone, a fast scroll draws only the rows that are near. */
export class FlatList<Item> extends PlainFlatList<Item> {
  override componentDidMount() {
    placeInOrder((this as unknown as { _listRef: Rows })._listRef);
  }
}
