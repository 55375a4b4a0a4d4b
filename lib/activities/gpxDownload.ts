import { downloadAsUser, isUsableGpxText } from '@/lib/files/download';
import { MAX_GPX_UPLOAD_BYTES } from '@/lib/files/limits';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { dialog } from '@/platform/dialog';
import { files } from '@/platform/files';
import { share } from '@/platform/share';
import { activityPath } from './requests';

const LIMIT_MS = 30_000;
// A file name can have 255 bytes, but an activity can have a name of 500 letters.
const MAX_NAME_LENGTH = 100;

const plain = (text: string) =>
  text
    .trim()
    .toLowerCase()
    .replace(/[^a-z\d]+/g, '-')
    .slice(0, MAX_NAME_LENGTH)
    .replace(/^-+|-+$/g, '');

const NO_FILE = 'GPX unavailable';
const SIGN_IN = 'Sign in required';

/** Whether it was recorded or only planned. The messages differ. */
type Kind = 'activity' | 'route';

const NO_SHARING = {
  activity: 'Native sharing is not supported on this device.',
  route: 'Your device does not support file sharing.',
};

/** The name of the file, and the title of the share sheet. */
function titlesOf(id: string, name: string, kind: Kind) {
  if (kind === 'activity') {
    return { title: 'Save GPX', name: `${plain(name) || plain(`scarrowden-activity-${id}`)}.gpx` };
  }
  const file = `${name.slice(0, MAX_NAME_LENGTH).replace(/[^a-z\d]/gi, '_')}.gpx`;
  return { title: `Save ${file}`, name: file };
}

/** The title and text of the alert to show when the file can't be shared. Undefined for a usable file. */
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

/** Downloads the GPX file of an activity or a planned route, and opens the share sheet with it. */
export async function downloadActivityGpx(id: string, name: string, kind: Kind = 'activity') {
  if (!(await readSessionToken())) {
    return void dialog.tell(SIGN_IN, 'Please sign in again before downloading this GPX file.');
  }
  // Use the id: several routes may share a name and be downloaded at the same time.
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
