/**
 * How calls of the legacy API end. `QlvoApi` carries out what these functions decide.
 *
 * A reply
 * - without data and without a token: nobody is signed in any more. The session ends; the call completes empty.
 * - with expired data: the session ends; the call completes empty.
 * - with an error in its data: the call fails with it.
 * - with a token: the token replaces the stored one. Otherwise the data is the result.
 * - that comes after its session has ended neither brings it back nor ends the next one.
 *
 * No reply
 * - 408 is repeated every five seconds, for as long as the server answers so.
 * - 0 (no connection) is repeated after five seconds while the call has retries left.
 * - Everything else fails at once, and so does every call while nobody is signed in.
 *
 * A failed call
 * - shows its error text, once, and rejects. So whoever saves something always hears about it.
 * - completes empty when it has no error text and the device is offline (on phones: no connection), unless its
 *   caller has offline data and needs to know, or the service may have made the change all the same. Whoever awaits one
 *   value gives a default.
 *
 * A finished game
 * - is on the device before it is sent, and leaves it when the server has answered. If the call fails, whatever
 *   the status, it joins the offline save queue of the pupil who played it.
 */
type LegacyReply<T = unknown> =
  { kind: 'data'; data: T } | { kind: 'noSession' } | { kind: 'expired' } | { kind: 'refused'; error: unknown };

export interface LegacyResponseEnvelope {
  data?: unknown;
  /** The renewed session token. */
  jwtToken?: string;
  /** The client is to reload itself. */
  refresh?: boolean;
}

/** The state that the offline indicator shows. */
export type RetryStatus = 'success' | 'offline' | 'error' | 'timeout' | 'waiting' | 'saving';

export const RETRY_AFTER_MS = 5000;
export const RETRY_LABEL_AFTER_MS = 400;

/** Functions whose callers have data of their own for when the server can't be reached. */
const withOfflineData = ['playData', 'paginatedBotbs2', 'gigGameConfig', 'userGigSettings'];
const saveGame = ['submitAnswers', 'submitSoundCheck'];
/** Takes error reports. One that fails ends silently, or it would be reported in its turn. */
export const ERROR_ENDPOINT = 'logError';

export const hasOfflineData = (func: string): boolean => withOfflineData.includes(func);
export const isSaveGame = (func: string): boolean => saveGame.includes(func);

/** Whether visitors may call the function too. An empty reply then means that nothing is there. */
export const isPublicLookup = (func: string): boolean => func === 'loadViruBySlug';

export function readReply<T>({ data, jwtToken }: LegacyResponseEnvelope): LegacyReply<T> {
  if (data === undefined && !jwtToken) return { kind: 'noSession' };
  const { expired, error } = (data ?? {}) as { expired?: unknown; error?: unknown };
  if (expired === true) return { kind: 'expired' };
  if (error) return { kind: 'refused', error };
  const isRecord = typeof data === 'object' && data !== null && !Array.isArray(data);
  return { kind: 'data', data: (jwtToken && isRecord ? { ...data, jwtToken } : (data ?? null)) as T };
}

export interface FailedAttempt {
  /** HTTP status; 0 without a connection. */
  status: number;
  retriesLeft: number;
  signedIn: boolean;
  offline: boolean;
}

/**
 * Whether the attempt is neither repeated nor shown by the offline indicator: the server itself has failed, or nobody
 * is signed in.
 */
export const isFinal = ({ status, signedIn, offline }: FailedAttempt): boolean =>
  !signedIn || (status >= 500 && !offline);

export const isRepeated = (attempt: FailedAttempt): boolean =>
  !isFinal(attempt) && (attempt.status === 408 || (attempt.status === 0 && attempt.retriesLeft > 0));

/** What the offline indicator shows at once after a failed attempt. */
export function firstStatus(status: number): RetryStatus {
  if (status === 408) return 'timeout';
  return status === 0 ? 'offline' : 'error';
}

/** What the offline indicator shows a moment later. */
export function lastingStatus({ status, offline }: FailedAttempt, gamesWaiting: boolean): RetryStatus {
  if (gamesWaiting) return 'waiting';
  return status === 0 || offline ? 'offline' : 'error';
}

interface FailedCall {
  func: string;
  status?: number;
  hasErrorText: boolean;
  offline: boolean;
  isPhone: boolean;
}

export function endsSilently({ func, status, hasErrorText, offline, isPhone }: FailedCall): boolean {
  if (func === ERROR_ENDPOINT) return true;
  if (hasErrorText || hasOfflineData(func)) return false;
  return offline || (status === 0 && isPhone);
}
