import type { Phrase } from '#app/core/display/wording';

/**
 * The server's own words for a refusal; null when it gave none. The legacy API and the others send them in different
 * places.
 */
export function serverText(failure: unknown): string | null {
  const { name, status, error } = (failure ?? {}) as { name?: string; status?: unknown; error?: { message?: unknown } };
  const text = name === 'ERROR' ? status : status ? error?.message : null;
  return typeof text === 'string' ? text : null;
}

/** What the user is told of a refusal; null when the server gave no reason. */
export function refusalPhrase(failure: unknown): Phrase | null {
  const message = serverText(failure);
  return message ? { key: 'failure.refused', params: { message } } : null;
}
