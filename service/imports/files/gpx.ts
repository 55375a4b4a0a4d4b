import { type FilePoint, type FileRecording, isOnEarth } from './recording';
import { walkXml } from './xml';

const timeOf = (text: string) => {
  const time = Date.parse(text);
  return Number.isNaN(time) ? null : time;
};

const heightOf = (text: string) => {
  const metres = Number.parseFloat(text);
  return Number.isFinite(metres) ? metres : null;
};

/** The tracks of a GPX file, or its routes when it has none. */
export function readGpx(document: string): FileRecording {
  const recording: FileRecording = { name: null, sport: null, points: [] };
  const routePoints: FilePoint[] = [];
  let point: FilePoint | null = null;
  let isNewStretch = false;
  let isInside = false;
  walkXml(document, {
    open(name, attributes) {
      if (name === 'trk' || name === 'rte') isInside = true;
      if (name === 'trkseg') isNewStretch = recording.points.length > 0;
      if (name !== 'trkpt' && name !== 'rtept') return;
      const [lat, lng] = [Number(attributes.get('lat')), Number(attributes.get('lon'))];
      point = isOnEarth(lat, lng) ? { lat, lng, ele: null, time: null } : null;
    },
    close(name, text) {
      if (name === 'ele' && point) point.ele = heightOf(text);
      if (name === 'time' && point) point.time = timeOf(text);
      if (name === 'hr' && point && Number(text) > 0) point.hr = Number(text);
      if (name === 'name' && isInside && !point) recording.name ??= text || null;
      if (name === 'type' && isInside && !point) recording.sport ??= text || null;
      if (name === 'trkpt' && point) {
        recording.points.push(isNewStretch ? { ...point, segmentBreak: true } : point);
        isNewStretch = false;
      }
      if (name === 'rtept' && point) routePoints.push(point);
      if (name === 'trkpt' || name === 'rtept') point = null;
    },
  });
  return recording.points.length > 0 ? recording : { ...recording, points: routePoints };
}

/** What a watch calls an activity, with its laps as stretches. */
export function readTcx(document: string): FileRecording {
  const recording: FileRecording = { name: null, sport: null, points: [] };
  let place: Partial<FilePoint> & Pick<FilePoint, 'ele' | 'time'> = {
    ele: null,
    time: null,
  };
  walkXml(document, {
    open(name, attributes) {
      if (name === 'Activity') recording.sport ??= attributes.get('Sport') ?? null;
      if (name === 'Trackpoint') place = { ele: null, time: null };
    },
    close(name, text) {
      if (name === 'Time') place.time = timeOf(text);
      if (name === 'AltitudeMeters') place.ele = heightOf(text);
      // The only value inside a point is its heart rate.
      if (name === 'Value' && Number(text) > 0) place.hr = Number(text);
      if (name === 'LatitudeDegrees') place.lat = Number(text);
      if (name === 'LongitudeDegrees') place.lng = Number(text);
      if (name !== 'Trackpoint') return;
      const { lat = Number.NaN, lng = Number.NaN, ...rest } = place;
      if (isOnEarth(lat, lng)) recording.points.push({ lat, lng, ...rest });
    },
  });
  return recording;
}
