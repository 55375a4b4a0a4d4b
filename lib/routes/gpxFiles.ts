import { readXmlFile } from '@/lib/files/xmlFile';
import { deleteTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { formatCount } from '@/lib/ui/format';
import { documents } from '@/platform/documents';
import { files } from '@/platform/files';
import { share } from '@/platform/share';
import { readGpxRouteName } from './gpxText';
import {
  isWaypointOnlyPlannerGpx,
  MAX_PLANNER_GPX_BYTES,
  MAX_PLANNER_GPX_SEGMENT_GAP_METRES,
  MAX_PLANNER_GPX_SOURCE_POINTS,
  type PlannerGpxTrace,
  type PlannerGpxWaypoint,
  parsePlannerGpxImport,
} from './plannerGpx';
import { DEFAULT_ROUTE_NAME } from './plannerState';

const GPX_TYPE = 'application/gpx+xml';
const MAX_STEM = 80;

/** A message that tells the user why something didn't work. */
export interface Notice {
  title: string;
  message: string;
}

const NO_SHARING: Notice = {
  title: 'Sharing unavailable',
  message: 'Native sharing is not supported on this device.',
};

/** "Crag & Tarn: #2" gives "Crag_&_Tarn_#2.gpx". */
export function gpxFileName(routeName: string): string {
  const stem = routeName
    .replace(/[\\/:"*?<>|]/g, '')
    .trim()
    .replace(/\s+/g, '_');
  // Don't cut a surrogate pair in half.
  const cut = stem.slice(0, MAX_STEM).replace(/[\ud800-\udbff]$/, '');
  return `${cut || 'Scarrowden_Route'}.gpx`;
}

let made = 0;

/** Each export gets a new file, with a name that is safe in a URL. The user sees the `name` given to `share.file`. */
const temporaryFile = () => `${files.cache}route-${Date.now()}-${++made}.gpx`;

/** Shares a GPX document with an app that the user chooses. */
export async function shareGpxText(text: string, routeName: string): Promise<Notice | null> {
  if (!(await share.canShareFiles())) return NO_SHARING;
  const uri = temporaryFile();
  try {
    await files.write(uri, text);
    await share.file(uri, { type: GPX_TYPE, title: 'Export GPX Route', name: gpxFileName(routeName) });
    return null;
  } catch (error) {
    console.log('GPX export error:', error);
    throw error;
  } finally {
    await deleteTemporaryCacheFile(uri);
  }
}

interface PickedGpxRoute {
  waypoints: PlannerGpxWaypoint[];
  name: string;
  trace: PlannerGpxTrace | null;
}

/** Reads a route from the text of a GPX file, or returns a notice that says why it can't. */
export function readGpxRoute(text: string): Notice | PickedGpxRoute {
  const { waypoints, trace, tooManyRoutePoints } = parsePlannerGpxImport(text);
  if (tooManyRoutePoints) {
    return {
      title: 'GPX route is too detailed',
      message: `This file contains more than ${formatCount(MAX_PLANNER_GPX_SOURCE_POINTS)} route points. Export a simplified GPX route and try again.`,
    };
  }
  if (waypoints.length < 2) {
    return isWaypointOnlyPlannerGpx(text)
      ? {
          title: 'Waypoints are not a route',
          message:
            'This file contains standalone map points, not an ordered route. Export a GPX track or route and try again.',
        }
      : { title: 'No route found', message: 'The GPX file did not contain enough track points.' };
  }
  if ((trace?.largestSegmentGapMetres ?? 0) > MAX_PLANNER_GPX_SEGMENT_GAP_METRES) {
    return {
      title: 'Separate route sections',
      message:
        'This GPX contains route sections more than 500 metres apart. Split it into separate GPX files and load one route at a time.',
    };
  }
  return { waypoints, name: readGpxRouteName(text) ?? DEFAULT_ROUTE_NAME, trace };
}

/** Lets the user choose a GPX file. Null if they cancel; rejects if the file can't be read. */
export async function pickGpxRoute(): Promise<Notice | PickedGpxRoute | null> {
  // No file type is given: many phones don't recognise GPX files, and would grey them out.
  const [picked] = await documents.pick();
  if (!picked) return null;
  try {
    if (!/\.gpx$/i.test(picked.name)) {
      return {
        title: 'Choose a GPX file',
        message: 'Only .gpx route files can be loaded into the planner.',
      };
    }
    const size = picked.size ?? (await files.info(picked.uri)).size;
    if (size > MAX_PLANNER_GPX_BYTES) {
      return { title: 'GPX file is too large', message: 'Choose a GPX file smaller than 25 MB.' };
    }
    return readGpxRoute(await readXmlFile(picked.uri));
  } finally {
    await deleteTemporaryCacheFile(picked.uri);
  }
}
