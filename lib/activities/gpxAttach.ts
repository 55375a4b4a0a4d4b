import { isCustomerSafeErrorMessage } from '@/lib/api/client';
import { asObject, readOptionalNumber } from '@/lib/api/read';
import {
  activityUploadIsTooLarge,
  GPX_UPLOAD_MIME_TYPES,
  isGpxUploadName,
  MAX_GPX_UPLOAD_BYTES,
} from '@/lib/files/limits';
import { requestAsUser } from '@/lib/session/asUser';
import { deleteTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { roundHalfUp } from '@/lib/ui/format';
import { dialog } from '@/platform/dialog';
import { documents } from '@/platform/documents';
import type { PickedDocument } from '@/platform/documents.types';
import { appendFile } from '@/platform/formFile';
import { activityPath } from './requests';

const TYPE = 'application/gpx+xml';
const LIMIT_MS = 90_000;
const NO_TRACK = 'Upload failed. Check the file is a valid GPX.';

async function problemWith({ uri, name, size }: PickedDocument): Promise<[string, string] | null> {
  if (!isGpxUploadName(name)) {
    return ['Choose a GPX file', 'Only .gpx route files can replace an activity route.'];
  }
  return (await activityUploadIsTooLarge(uri, size, MAX_GPX_UPLOAD_BYTES))
    ? ['GPX file is too large', 'Choose a GPX file that is 25 MB or smaller.']
    : null;
}

/** Lets the user pick a GPX file. Null if they pick none or, after an alert, an unusable one. */
export async function pickGpx(): Promise<PickedDocument | null> {
  const [file] = await documents.pick({ types: [...GPX_UPLOAD_MIME_TYPES, 'application/octet-stream'] });
  const problem = file && (await problemWith(file));
  if (!problem) return file ?? null;
  void dialog.tell(...problem);
  await deleteTemporaryCacheFile(file.uri);
  return null;
}

/** Replaces the activity's track with the file. The service then computes the activity's figures again. */
export async function attachGpx(activityId: string, { uri, name }: PickedDocument) {
  const body = new FormData();
  try {
    await appendFile(body, 'gpxFile', { uri, name, type: TYPE });
    const answer = await requestAsUser(activityPath(activityId, '/attach-gpx'), {
      method: 'POST',
      body,
      timeoutMs: LIMIT_MS,
      throwOnHttpError: false,
    });
    const { success, error, ...figures } = asObject(await answer.json());
    const [distanceKm, ascent] = [
      readOptionalNumber(figures.distanceKm) ?? -1,
      readOptionalNumber(figures.ascentM) ?? -1,
    ];
    if (!answer.ok || success !== true || distanceKm < 0 || ascent < 0) {
      throw new Error(isCustomerSafeErrorMessage(error) ? error : NO_TRACK);
    }
    return {
      distance: distanceKm * 1000,
      ascent,
      summary: `${distanceKm.toFixed(1)}km · ↑${roundHalfUp(ascent)}m`,
    };
  } finally {
    await deleteTemporaryCacheFile(uri);
  }
}
