import type { ErrorEvent, EventHint } from '@sentry/angular';
import { withoutSecrets } from '#app/core/net/clients/without-secrets';

const queryFields = new Set(['query_string', 'http.query', 'http.fragment', 'url.query', 'url.fragment', 'cookies']);

/** Takes secrets out of every text in a record that is about to be sent, however deep it lies. */
export function scrub<T>(value: T, clean = withoutSecrets): T {
  if (typeof value === 'string') return clean(value) as T;
  if (Array.isArray(value)) return value.map((entry: unknown) => scrub(entry, clean)) as T;
  if (!value || typeof value !== 'object' || Object.getPrototypeOf(value) !== Object.prototype) return value;
  return Object.fromEntries(
    Object.entries(value)
      .filter(([key]) => !queryFields.has(key))
      .map(([key, field]) => [key, scrub(field, clean)]),
  ) as T;
}

const labels = /\[(?:aria-label|title|alt)="[^"]*"\]/g;

/**
 * Takes secrets out of a measurement or a recorded step. Both name the touched element by its labels, which may hold the
 * digits of a PIN or somebody's name.
 */
export const scrubTouched = <T>(span: T): T => scrub(span, (text) => withoutSecrets(text).replace(labels, ''));

/** Messages of errors that say nothing about the client's own state; they aren't reported. */
export const ignoredErrors: (string | RegExp)[] = [
  'NotAllowedError',
  'AbortError: The play method',
  'The play() request was interrupted',
  'Permission denied',
  'play() can only be initiated by a user gesture',
  'The request is not allowed by the user agent',
  'NotSupportedError: The operation is not supported',
  'UnknownError: Connection to Indexed Database server lost',
  'reAuthenticate timed out',
  'Failed to fetch dynamically imported module',
  'Importing a module script failed',
  'error loading dynamically imported module',
  'Failed to load module script',
  'ChunkLoadError',
  'Chunk load failure',
  /not a valid JavaScript MIME type/,
  /Expected a JavaScript(?:-or-Wasm)? module script/,
];

interface Thrown {
  name?: string;
  message?: string;
  status?: unknown;
  statusText?: unknown;
  url?: unknown;
  headers?: unknown;
  error?: { code?: unknown } | null;
}

const text = (value: unknown) => (typeof value === 'string' ? value : '');

/**
 * Prepares an event for sending: groups failed requests and takes secrets out. Gives null for noise, which isn't sent.
 */
export function prepareEvent(event: ErrorEvent, hint: EventHint): ErrorEvent | null {
  const thrown = (
    hint.originalException && typeof hint.originalException === 'object' ? hint.originalException : {}
  ) as Thrown;
  const message = text(thrown.message);
  if (isPlaybackRefusal(event, thrown)) return null;
  // An icon whose request ended without an answer (status 0), as when its page was left.
  if (message.startsWith('Error retrieving icon') && /: 0\b/.test(message)) return null;

  markOwnFrames(event);
  const firstException = event.exception?.values?.[0];
  if (
    /Failed to start the audio device|Requested device not found|Speech recognition error/.test(
      message || text(firstException?.value),
    )
  ) {
    event.tags = { ...event.tags, 'error.origin': 'device' };
  }

  if (isHttpError(thrown)) {
    const request = {
      status: typeof thrown.status === 'number' ? thrown.status : 0,
      method: text((thrown as { method?: unknown }).method).toUpperCase(),
      url: text(thrown.url),
      statusText: text(thrown.statusText),
    };
    if (!isReportedFailure(request, text(thrown.error?.code))) return null;
    groupByRequest(event, request);
  } else if (
    firstException?.mechanism?.type?.startsWith('auto.http.client') ||
    firstException?.value?.startsWith('HTTP Client Error with status code')
  ) {
    const response = event.contexts?.['response'] as { status_code?: number } | undefined;
    const request = {
      status: response?.status_code ?? 0,
      method: text(event.request?.method).toUpperCase(),
      url: text(event.request?.url),
      statusText: '',
    };
    if (!isReportedFailure(request)) return null;
    groupByRequest(event, request);
  }
  return scrub(event);
}

interface FailedRequest {
  /** HTTP status; 0 when no answer came. */
  status: number;
  method: string;
  url: string;
  statusText: string;
}

function isHttpError(thrown: Thrown): boolean {
  return (
    thrown.name === 'HttpErrorResponse' || (typeof thrown.status === 'number' && 'url' in thrown && 'headers' in thrown)
  );
}

/** Whether a failed request is a fault to report. Refused sign-ins and missing rights are answers, not faults. */
function isReportedFailure({ status, url }: FailedRequest, bodyCode = ''): boolean {
  const refused = status === 0 || (status >= 400 && status < 500);
  return bodyCode !== 'authz_denied' && !(url.includes('/auth3/') && refused);
}

/** Path of an address with ":id" in the place of ids, so that the failures of one endpoint are grouped. */
function pathTemplate(url: string): string {
  if (!url) return '(no url)';
  let path = url.split(/[?#]/)[0];
  try {
    path = new URL(url, 'http://relative').pathname || url;
  } catch {
    // An address that can't be parsed is used as it stands, without its query.
  }
  return withoutSecrets(path)
    .split('/')
    .map((segment) => (/^\d+$/.test(segment) ? ':id' : segment))
    .join('/');
}

function groupByRequest(event: ErrorEvent, { status, method, url, statusText }: FailedRequest): void {
  const path = pathTemplate(url);
  const title = ['HTTP', status, method, path].filter((part) => part !== '').join(' ');
  const exceptions = event.exception?.values ?? [];
  if (exceptions[0]) Object.assign(exceptions[0], { type: 'HttpErrorResponse', value: title });
  for (const exception of exceptions) delete exception.stacktrace;
  event.tags = {
    ...event.tags,
    'http.status': String(status),
    'http.method': method || 'unknown',
    'error.origin': status >= 500 ? 'backend' : status === 0 ? 'network' : 'client',
  };
  event.extra = { ...event.extra, 'http.url': url || '(no url)', 'http.status_text': statusText };
  event.fingerprint = ['http-error-v3', method || 'unknown', String(status), path];
}

/** Whether the browser has refused sound, microphone or the like, as it does until the user has touched the page. */
function isPlaybackRefusal(event: ErrorEvent, { name, message = '' }: Thrown): boolean {
  if (!name) return false;
  const first = event.exception?.values?.[0];
  const firstText = first?.value ?? '';
  if (
    ['NotAllowedError', 'AbortError'].includes(name) &&
    /play|audio|media|permission denied|the request is not allowed|user agent|gesture/i.test(message)
  ) {
    return true;
  }
  if (
    /The play\(\) request was interrupted|play\(\) failed because the user|Permission denied|The request is not allowed by the user agent|AbortError: The play method|play\(\) can only be initiated by a user gesture|The element has no supported sources/.test(
      firstText,
    )
  ) {
    return true;
  }
  const fromAudio = first?.stacktrace?.frames?.some(
    (frame) => /audioContext/i.test(frame.function ?? '') || frame.filename?.includes('audio.service'),
  );
  return Boolean(fromAudio) && /suspended|NotAllowedError|Permission denied/.test(firstText);
}

const reportingFunctions =
  /(?:^|\.)(?:capture(?:Exception|Message|Critical|CriticalMessage)|addBreadcrumb|setContext|setTag|whenEnabled|send)$/;
const libraries = /node_modules|@angular|@sentry|rxjs|zone\.js/;

/** Marks which steps of the call stack are the client's own code; the reporting service shows and groups by these. */
function markOwnFrames(event: ErrorEvent): void {
  const frames = event.exception?.values?.flatMap((exception) => exception.stacktrace?.frames ?? []) ?? [];
  for (const frame of frames) {
    if (reportingFunctions.test(frame.function ?? '')) frame.in_app = false;
    else if (frame.filename) frame.in_app = !libraries.test(frame.filename);
  }
}
