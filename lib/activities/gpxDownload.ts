import { downloadAsUser, isUsableGpxText } from '@/lib/files/download';
import { MAX_GPX_UPLOAD_BYTES } from '@/lib/files/limits';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { dialog } from '@/platform/dialog';
import { files } from '@/platform/files';
import { share } from '@/platform/share';
import { activityPath } from './requests';

const LIMIT_MS = 30_000;
// File systems take 255 bytes, activities have names of 500 letters.
const LONGEST_NAME = 100;

const plain = (text: string) =>
  text
    .trim()
    .toLowerCase()
    .replace(/[^a-z\d]+/g, '-')
    .slice(0, LONGEST_NAME)
    .replace(/^-+|-+$/g, '');

const NO_FILE = 'GPX unavailable';
const SIGN_IN = 'Sign in required';

/** Recorded, or only planned: people are told about one or the other. */
type Kind = 'activity' | 'route';

const NO_SHARING = {
  activity: 'Native sharing is not supported on this device.',
  route: 'Your device does not support file sharing.',
};

/** What the file is called for the walker, and what the choice of an app is headed with. */
function titlesOf(id: string, name: string, kind: Kind) {
  if (kind === 'activity') {
    return { title: 'Save GPX', name: `${plain(name) || plain(`scarrowden-activity-${id}`)}.gpx` };
  }
  const file = `${name.slice(0, LONGEST_NAME).replace(/[^a-z\d]/gi, '_')}.gpx`;
  return { title: `Save ${file}`, name: file };
}

/** Why there is no file to hand over, when that is known; undefined for a good one. */
async function problemWith(
  status: number,
  path: string,
  kind: Kind,
): Promise<[title: string, text: string] | undefined> {
  if (kind === 'route' && status !== 200) {
    return ['Download failed', 'Could not download the GPX file. Please try again.'];
  }
  if (status === 401) return [SIGN_IN, 'Your login has expired. Please sign in again and retry.'];
  if (status === 404) return [NO_FILE, 'This activity does not currently have a GPX file to download.'];
  if (status < 200 || status > 299) throw new Error(`The download answered ${status}.`);
  if ((await files.info(path)).size > MAX_GPX_UPLOAD_BYTES) {
    return [NO_FILE, 'This GPX file is unexpectedly large and cannot be opened safely.'];
  }
  if (isUsableGpxText(await files.read(path))) return undefined;
  return [NO_FILE, `Scarrowden could not create a valid GPX file for this ${kind} yet.`];
}

/** Fetches the GPX file of an activity or of a plan and hands it to an app of the walker's choice. */
export async function downloadActivityGpx(id: string, name: string, kind: Kind = 'activity') {
  if (!(await readSessionToken())) {
    return void dialog.tell(SIGN_IN, 'Please sign in again before downloading this GPX file.');
  }
  // Several routes may have one name, and be fetched side by side.
  const path = `${files.cache}gpx-${plain(id)}.gpx`;
  try {
    const { status } = await downloadAsUser(activityPath(id, '/gpx-download'), path, LIMIT_MS);
    const problem = await problemWith(status, path, kind);
    if (problem) return void dialog.tell(...problem);
    if (!(await share.canShareFiles())) return void dialog.tell('Sharing unavailable', NO_SHARING[kind]);
    await share.file(path, { type: 'application/gpx+xml', ...titlesOf(id, name, kind) });
  } finally {
    await files.remove(path).catch(() => {});
  }
}
