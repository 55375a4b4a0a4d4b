/** A failed request. Its message can be shown to the user as it is. */
export class ApiError extends Error {
  override readonly name = 'ApiError';

  constructor(
    message: string,
    readonly status?: number,
  ) {
    super(message);
  }
}

/** Whether the same request may well succeed a little later: there was no reply, or the service was busy. */
export function isPassing(error: unknown): boolean {
  if (!(error instanceof ApiError) || error.status === undefined) return true;
  return error.status === 408 || error.status === 429 || error.status >= 500;
}

const MAX_MESSAGE_LENGTH = 240;

/** Marks of texts written for engineers, which must not reach a walker. */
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

// The language's own errors carry texts such as "Unexpected token '<'", which no pattern list can keep up with.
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

/** What to tell the user of a reply with an error status. */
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
  try {
    const reply = JSON.parse(body) as Record<string, unknown> | null;
    return reply?.message || reply?.error || reply?.detail;
  } catch {
    return body.trim().startsWith('<') ? null : body;
  }
}
