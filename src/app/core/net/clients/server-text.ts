import type { Phrase } from '#app/core/display/wording';

interface Refusal {
  name?: string;
  /** Of a legacy refusal, a code or words. */
  status?: unknown;
  error?: { message?: unknown };
  /** The answer of a legacy refusal. */
  data?: { message?: unknown };
}

/** Codes are for the client: no text for people is a single word. */
const isCode = (text: unknown) => typeof text === 'string' && !/\s/.test(text.trim());

/**
 * The server's own words for a refusal; null when it gave none. The legacy API and the others send them in different
 * places.
 */
export function serverText(failure: unknown): string | null {
  const { name, status, error, data } = (failure ?? {}) as Refusal;
  const legacyText = () => data?.message || (isCode(status) ? null : status);
  const isWorded = status && !notJudged.includes(status);
  const text = name === 'ERROR' ? legacyText() : isWorded ? error?.message : null;
  return typeof text === 'string' ? text : null;
}

/**
 * The words of a failure that people can read: the server's own, or those of an error that this client has made.
 * Undefined if it has none: a failed request has only the browser's technical text.
 */
export function failureText(failure: unknown): string | undefined {
  if (typeof failure === 'string') return failure || undefined;
  const { status, message, cause } = (failure ?? {}) as { status?: unknown; message?: unknown; cause?: unknown };
  const own = serverText(failure) ?? serverText(cause);
  if (own) return own;
  return status === undefined && typeof message === 'string' && message ? message : undefined;
}

/** Request Timeout and Too Many Requests: nobody has looked at what the call asks, and later it may succeed. */
const notJudged: readonly unknown[] = [408, 429];

/**
 * Whether the service has understood a call and refused it, so that the same call would never succeed. A filter on the
 * way to it refuses with a page, which comes as text.
 */
export function isRefusal(failure: unknown): boolean {
  const { name, status, error } = (failure ?? {}) as { name?: string; status?: unknown; error?: unknown };
  if (name === 'ERROR') return true;
  const isRefused = typeof status === 'number' && status >= 400 && status < 500;
  return isRefused && !notJudged.includes(status) && typeof error !== 'string';
}

/** What the user is told of a refusal; null when the server gave no reason. */
export function refusalPhrase(failure: unknown): Phrase | null {
  const message = serverText(failure);
  return message ? { key: 'failure.refused', params: { message } } : null;
}
