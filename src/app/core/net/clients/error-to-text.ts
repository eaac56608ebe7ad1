/*
 * Tries the forms of a failure in turn: text, HTTP status, message, then JSON.
 */
import { jsonWithoutSecrets, withoutSecrets } from './without-secrets';

/** Describes any failure in one line of text, for logs. */
export function errorToText(failure: unknown): string {
  if (typeof failure === 'string') return failure;
  if (typeof failure !== 'object' || failure === null) return String(failure);
  const { status, statusText, url, message } = failure as Record<string, unknown>;
  if (typeof status === 'number') {
    return withoutSecrets(`HTTP ${status} ${statusText ?? ''} ${url ?? ''}`.replace(/\s+/g, ' ').trim());
  }
  if (typeof message === 'string' && message) return message;
  try {
    return jsonWithoutSecrets(failure) ?? String(failure);
  } catch {
    return String(failure);
  }
}
