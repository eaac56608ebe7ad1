import * as reporting from '@sentry/angular';
import { ignoredErrors, prepareEvent, scrub, scrubTouched } from './report-filter';

export interface ReportOptions {
  tags?: Record<string, string>;
  extra?: Record<string, unknown>;
}

export type ReportLevel = 'fatal' | 'error' | 'warning' | 'log' | 'info' | 'debug';

export interface Breadcrumb {
  category: string;
  message: string;
  level?: ReportLevel;
  data?: Record<string, unknown>;
  /** Unix seconds. */
  timestamp?: number;
}

/** The part of the error-reporting library that the client uses. */
export interface ReportingClient {
  /** Whether the library sends anything, failures that it notices by itself included. */
  enabled: boolean;
  /** Starts and stops the recording of the screen, where the client was made with one. */
  record(on: boolean): void;
  /** Drops the recorded steps that led here: the next report may be about another user. */
  forgetSteps(): void;
  captureException(error: unknown, options?: ReportOptions): void;
  captureMessage(message: string, options?: ReportOptions & { level?: ReportLevel }): void;
  addBreadcrumb(breadcrumb: Breadcrumb): void;
  setUser(user: Record<string, unknown> | null): void;
  setTags(tags: Record<string, string | number | undefined>): void;
  setContext(name: string, context: Record<string, unknown> | null): void;
}

export interface ReportingSettings {
  endpoint: string;
  release: string;
  environment: string;
  /** Whether the screen can be recorded. This is fixed for as long as the page lives. */
  replay: boolean;
  /** Addresses whose requests carry the headers of a trace. */
  traced: (string | RegExp)[];
}

/** Selects elements that show or take a password or PIN. No report tells of them, nor of what is done in them. */
const secret = '[data-secret]';

const isInSecret = (target: unknown): boolean => target instanceof Element && !!target.closest(secret);

/**
 * Keeps the pointer out of recordings while it is over a secret: its way over the keys would tell which ones they are.
 */
function hidePointerOverSecrets(): void {
  const hide = (event: Event) => isInSecret(event.target) && event.stopPropagation();
  for (const type of ['mousemove', 'touchmove']) window.addEventListener(type, hide, { capture: true, passive: true });
}

export function startReporting({ endpoint, release, environment, replay, traced }: ReportingSettings): ReportingClient {
  const recording = replay
    ? reporting.replayIntegration({
        maskAllText: false,
        blockAllMedia: false,
        block: [secret],
        beforeAddRecordingEvent: (event) => scrub(event),
      })
    : null;
  if (recording) hidePointerOverSecrets();
  const client = reporting.init({
    dsn: endpoint,
    release,
    environment,
    enabled: true,
    tracesSampleRate: 0.1,
    replaysSessionSampleRate: replay ? 1 : 0,
    replaysOnErrorSampleRate: replay ? 1 : 0,
    tracePropagationTargets: traced,
    ignoreErrors: ignoredErrors,
    beforeSend: prepareEvent,
    beforeSendSpan: scrubTouched,
    beforeBreadcrumb: (step, hint) =>
      isInSecret((hint?.['event'] as Event | undefined)?.target) ? null : scrubTouched(step),
    defaultIntegrations: false,
    integrations: [
      reporting.httpClientIntegration(),
      reporting.httpContextIntegration(),
      reporting.contextLinesIntegration({ frameContextLines: 2 }),
      reporting.captureConsoleIntegration({ levels: ['error'] }),
      reporting.eventFiltersIntegration({ denyUrls: [/\/beacon(?:\.min)?\.js/] }),
      reporting.linkedErrorsIntegration({ key: 'cause', limit: 5 }),
      reporting.breadcrumbsIntegration(),
      reporting.browserApiErrorsIntegration(),
      reporting.browserProfilingIntegration(),
      reporting.browserSessionIntegration(),
      reporting.browserTracingIntegration(),
      reporting.dedupeIntegration(),
      reporting.functionToStringIntegration(),
      reporting.globalHandlersIntegration(),
      ...(recording ? [recording] : []),
    ],
  });
  return {
    get enabled() {
      return client?.getOptions().enabled ?? false;
    },
    set enabled(enabled: boolean) {
      if (client) client.getOptions().enabled = enabled;
    },
    record(on) {
      if (on) recording?.start();
      else void recording?.stop({ flush: false });
    },
    forgetSteps: () => void reporting.getIsolationScope().clearBreadcrumbs(),
    captureException: (error, options) => reporting.captureException(error, options),
    captureMessage: (message, options) => reporting.captureMessage(message, options),
    addBreadcrumb: (breadcrumb) => reporting.addBreadcrumb(breadcrumb),
    setUser: (user) => reporting.setUser(user),
    setTags: (tags) => reporting.setTags(tags),
    setContext: (name, context) => reporting.setContext(name, context),
  };
}
