import { readNumber } from '@/lib/api/read';
import { countWithNoun } from '@/lib/ui/format';
import { files } from '@/platform/files';

const MEBIBYTE = 1_048_576;

export const MAX_ACTIVITY_UPLOAD_FILES = 20;
export const MAX_ACTIVITY_UPLOAD_BYTES = 50 * MEBIBYTE;
export const MAX_GPX_UPLOAD_BYTES = 25 * MEBIBYTE;
export const MAX_ACTIVITY_MEDIA_BYTES = 20 * MEBIBYTE;
export const MAX_ACTIVITY_MEDIA_BATCH = 20;

export const ACTIVITY_UPLOAD_EXTENSIONS = ['gpx', 'fit', 'tcx', 'zip'];

/** File types for the document picker. Phones report many activity files only as `octet-stream`. */
export const ACTIVITY_UPLOAD_MIME_TYPES = [
  'application/gpx+xml',
  'application/vnd.ant.fit',
  'application/xml',
  'text/xml',
  'application/zip',
  'application/x-zip-compressed',
  'application/octet-stream',
];
export const GPX_UPLOAD_MIME_TYPES = ['application/gpx+xml', 'application/xml', 'text/xml'];

const cleanName = (name: string | null | undefined) => name?.trim().toLowerCase() ?? '';

export function isSupportedActivityUploadName(name: string | null | undefined): boolean {
  const [, extension = ''] = /^.+\.([^.]+)$/s.exec(cleanName(name)) ?? [];
  return ACTIVITY_UPLOAD_EXTENSIONS.includes(extension);
}

export const isGpxUploadName = (name: string | null | undefined): boolean => cleanName(name).endsWith('.gpx');

/** The declared size if there is one, otherwise the file's own. 0 when neither is known. */
export async function localActivityMediaFileSize(address: string, declaredSize?: unknown): Promise<number> {
  const declared = readNumber(declaredSize) ?? 0;
  if (declared > 0) return declared;
  const file = await files.info(address).catch(() => null);
  return file?.size ?? 0;
}

/** A file of unknown size passes, and the service decides. */
export const activityUploadIsTooLarge = async (
  address: string,
  declaredSize?: unknown,
  limitBytes = MAX_ACTIVITY_UPLOAD_BYTES,
): Promise<boolean> => (await localActivityMediaFileSize(address, declaredSize)) > limitBytes;

export const activityMediaIsTooLarge = (address: string, declaredSize?: unknown): Promise<boolean> =>
  activityUploadIsTooLarge(address, declaredSize, MAX_ACTIVITY_MEDIA_BYTES);

export interface ActivityUploadResult {
  name: string;
  ok: boolean;
  error?: string;
}

const MAX_LISTED_FAILURES = 8;

export function formatActivityUploadSummary(results: readonly ActivityUploadResult[]): string {
  const failed = results.filter((result) => !result.ok);
  const total = results.length;
  const lines = [`${total - failed.length} of ${countWithNoun(total, 'file')} imported.`];
  if (failed.length > 0) {
    lines.push('', 'Not imported:');
    for (const { name, error } of failed.slice(0, MAX_LISTED_FAILURES)) {
      lines.push(`${name} — ${error || 'Import failed.'}`);
    }
  }
  if (failed.length > MAX_LISTED_FAILURES) lines.push(`And ${failed.length - MAX_LISTED_FAILURES} more.`);
  return lines.join('\n');
}
