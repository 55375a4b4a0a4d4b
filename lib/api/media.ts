import { isServiceHost, parseUrl } from './address';
import { normaliseSafeHttpsUrl } from './links';

/** The source of an image view. An empty `uri` loads nothing. */
export interface MediaSource {
  uri: string;
  headers?: { Authorization: string };
}

/** The pictures that only a signed-in user may load. */
const PROTECTED_PATH = /^\/api\/(?:photos\/\d+\/content|static-maps\/(?:activities\/\d+|previews))$/;

export const absoluteMediaUrl = (value: unknown, base: string): string =>
  normaliseSafeHttpsUrl(value, base) ?? '';

const isServiceOrigin = ({ protocol, hostname, port }: URL) =>
  protocol === 'https:' && port === '' && isServiceHost(hostname);

/** The source of a picture from the service. Only its protected pictures are requested with the token. */
export function authenticatedMediaSource(
  value: unknown,
  token: string | null | undefined,
  base: string,
): MediaSource {
  const uri = absoluteMediaUrl(value, base);
  const [address, from] = [parseUrl(uri), parseUrl(base)];
  if (!token || !address || !from || !PROTECTED_PATH.test(address.pathname)) return { uri };
  const isOwn = address.origin === from.origin || (isServiceOrigin(address) && isServiceOrigin(from));
  return isOwn ? { uri, headers: { Authorization: `Bearer ${token}` } } : { uri };
}

/** The source of a picture on the phone, or of one that the user has just chosen in a browser. */
export const localDeviceMediaSource = (uri: string): MediaSource => ({
  uri: /^(?:(?:file|content|ph|assets-library):\/\/|blob:)/i.test(uri) ? uri : '',
});
