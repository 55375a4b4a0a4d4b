import { type FilePoint, type FileRecording, isOnEarth, newRecording } from './recording';
import { walkXml } from './xml';

/** Some devices write this when they don't know the height. */
const NO_HEIGHT_M = -32_768;

const timeOf = (text: string) => {
  const time = Date.parse(text);
  return Number.isNaN(time) ? null : time;
};

const heightOf = (text: string) => {
  const metres = Number.parseFloat(text);
  return Number.isFinite(metres) && metres !== NO_HEIGHT_M ? metres : null;
};

/** An empty text isn't a position, but Number('') would be 0. */
const degreesOf = (text = '') => (text.trim() ? Number(text) : Number.NaN);

/** The tracks of a GPX file, or its routes when it has none. */
export function readGpx(document: string): FileRecording[] {
  const tracks: FileRecording[] = [];
  const routes: FileRecording[] = [];
  let way: FileRecording | null = null;
  let point: FilePoint | null = null;
  let isNewStretch = false;
  const begin = (ways: FileRecording[]) => {
    way = newRecording();
    ways.push(way);
    return way;
  };
  walkXml(document, {
    open(name, attributes) {
      if (name === 'trk') begin(tracks);
      if (name === 'rte') begin(routes);
      if (name === 'trkseg') isNewStretch = true;
      if (name !== 'trkpt' && name !== 'rtept') return;
      const [lat, lng] = [degreesOf(attributes.get('lat')), degreesOf(attributes.get('lon'))];
      point = isOnEarth(lat, lng) ? { lat, lng, ele: null, time: null } : null;
    },
    close(name, text) {
      if (name === 'ele' && point) point.ele = heightOf(text);
      if (name === 'time' && point) point.time = timeOf(text);
      if (name === 'hr' && point && Number(text) > 0) point.hr = Number(text);
      if (name === 'name' && way && !point) way.name ??= text || null;
      if (name === 'type' && way && !point) way.sport ??= text || null;
      if (name !== 'trkpt' && name !== 'rtept') return;
      if (point) {
        const { points } = way ?? begin(name === 'trkpt' ? tracks : routes);
        points.push(isNewStretch && points.length > 0 ? { ...point, segmentBreak: true } : point);
        isNewStretch = false;
      }
      point = null;
    },
  });
  return tracks.some(({ points }) => points.length > 0) ? tracks : routes;
}

/** The activities of a TCX file. The laps of each are joined. */
export function readTcx(document: string): FileRecording[] {
  const activities: FileRecording[] = [];
  let place: Partial<FilePoint> & Pick<FilePoint, 'ele' | 'time'> = { ele: null, time: null };
  walkXml(document, {
    open(name, attributes) {
      if (name === 'Activity') activities.push({ ...newRecording(), sport: attributes.get('Sport') ?? null });
      if (name === 'Trackpoint') place = { ele: null, time: null };
    },
    close(name, text) {
      if (name === 'Time') place.time = timeOf(text);
      if (name === 'AltitudeMeters') place.ele = heightOf(text);
      // In a track point, only the heart rate has a `Value`.
      if (name === 'Value' && Number(text) > 0) place.hr = Number(text);
      if (name === 'LatitudeDegrees') place.lat = degreesOf(text);
      if (name === 'LongitudeDegrees') place.lng = degreesOf(text);
      if (name !== 'Trackpoint') return;
      const { lat = Number.NaN, lng = Number.NaN, ...rest } = place;
      if (!isOnEarth(lat, lng)) return;
      // In planned courses, the points aren't inside an activity.
      if (activities.length === 0) activities.push(newRecording());
      activities.at(-1)!.points.push({ lat, lng, ...rest });
    },
  });
  return activities;
}
