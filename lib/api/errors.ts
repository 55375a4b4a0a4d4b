import { asObject, asText, parseJson } from './read';

/** "refused" means that the service answered with an error status. */
type FailureKind = 'refused' | 'no reply' | 'timed out' | 'cancelled';

/** A failed request. Its message can be shown to the user as it is. */
export class ApiError extends Error {
  override readonly name = 'ApiError';

  constructor(
    message: string,
    readonly status?: number,
    readonly kind: FailureKind = status === undefined ? 'no reply' : 'refused',
    /** The service's error code, such as "EMAIL_NOT_VERIFIED". */
    readonly code: string | null = null,
  ) {
    super(message);
  }
}

export const requestCancelled = () => new ApiError('The request was cancelled.', undefined, 'cancelled');

/** True for a request that was given up, for example after a change of account. */
export const isCancelled = (error: unknown): boolean =>
  error instanceof ApiError && error.kind === 'cancelled';

/** True if no reply came: the phone is offline, or the service didn't answer. */
export const hadNoReply = (error: unknown): boolean =>
  error instanceof ApiError && (error.kind === 'no reply' || error.kind === 'timed out');

/** Whether the same request may well succeed a little later: there was no reply, or the service was busy. */
export function isTemporaryError(error: unknown): boolean {
  if (!(error instanceof ApiError) || error.status === undefined) return true;
  return error.status === 408 || error.status === 429 || error.status >= 500;
}

const MAX_MESSAGE_LENGTH = 240;

/** Patterns of technical messages, which must not be shown to users. */
const TECHNICAL_TEXTS = [
  /calling the ['"`].+['"`] function has failed/i,
  /caused by:/i,
  /required entitlement/i,
  /\bnative module\b/i,
  /\binvariant violation\b/i,
  /^(?:typeerror|referenceerror|syntaxerror):/i,
  /\b(?:undefined|null) is not (?:an object|a function)\b/i,
  /\b(?:request|response|api|upload|download|feed|summary|route|notifications?|messages?) (?:failed|returned) \(?\d{3}\)?\b/i,
  /\b(?:failed|api) \(?\d{3}\)?$/i,
];

export function isCustomerSafeErrorMessage(value: unknown): value is string {
  if (typeof value !== 'string') return false;
  const text = value.trim();
  return (
    text !== '' &&
    text.length <= MAX_MESSAGE_LENGTH &&
    !/[\r\n]/.test(text) &&
    !TECHNICAL_TEXTS.some((pattern) => pattern.test(text))
  );
}

// JavaScript's own errors have texts such as "Unexpected token '<'", too many for a list of patterns.
const isLanguageError = (error: Error) =>
  error instanceof SyntaxError ||
  error instanceof TypeError ||
  error instanceof ReferenceError ||
  error instanceof RangeError;

export function apiErrorMessage(error: unknown, fallback: string): string {
  if (!(error instanceof Error) || isLanguageError(error)) return fallback;
  const { message }: { message: unknown } = error;
  return isCustomerSafeErrorMessage(message) ? message.trim() : fallback;
}

/** The error for a reply with an error status. Its message is for the user. */
export function errorFromReply(body: string, status: number): ApiError {
  const { code } = asObject(parseJson(body));
  return new ApiError(responseMessage(body, status), status, 'refused', asText(code));
}

export function responseMessage(body: string, status: number): string {
  const said = messageInBody(body);
  if (isCustomerSafeErrorMessage(said)) return said.trim();
  if (status === 401) return 'Your session has expired. Please sign in again.';
  if (status === 403) return 'You do not have permission to do that.';
  if (status === 404) return 'The requested item could not be found.';
  if (status >= 500) return 'Scarrowden is having trouble right now. Please try again shortly.';
  return 'The request could not be completed. Please try again.';
}

function messageInBody(body: string): unknown {
  const reply = parseJson(body);
  if (reply === undefined) return body.trim().startsWith('<') ? null : body;
  const { message, error, detail } = asObject(reply);
  return message || error || detail;
}
