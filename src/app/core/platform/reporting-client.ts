import * as reporting from '@sentry/angular';
import { ignoredErrors, prepareEvent, scrub } from './report-filter';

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

/** What the client asks of the error-reporting library. */
export interface ReportingClient {
  /** Whether failures that nobody reports by hand are collected. */
  enabled: boolean;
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
  /** Records the screen; fixed for as long as the page lives. */
  replay: boolean;
  /** Requests that carry the headers of a trace. */
  traced: (string | RegExp)[];
}

/** Elements with this attribute show a password or PIN: recordings of the screen leave their text out. */
export const secretAttribute = 'data-secret';

export function startReporting({ endpoint, release, environment, replay, traced }: ReportingSettings): ReportingClient {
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
    beforeSendTransaction: scrub,
    beforeBreadcrumb: scrub,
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
      ...(replay
        ? [
            reporting.replayIntegration({
              maskAllText: false,
              blockAllMedia: false,
              mask: [`[${secretAttribute}]`],
              beforeAddRecordingEvent: scrub,
            }),
          ]
        : []),
    ],
  });
  return {
    get enabled() {
      return client?.getOptions().enabled ?? false;
    },
    set enabled(enabled: boolean) {
      if (client) client.getOptions().enabled = enabled;
    },
    captureException: (error, options) => reporting.captureException(error, options),
    captureMessage: (message, options) => reporting.captureMessage(message, options),
    addBreadcrumb: (breadcrumb) => reporting.addBreadcrumb(breadcrumb),
    setUser: (user) => reporting.setUser(user),
    setTags: (tags) => reporting.setTags(tags),
    setContext: (name, context) => reporting.setContext(name, context),
  };
}
