import { inject, InjectionToken, Service } from '@angular/core';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { whenIdle } from '#app/core/display/frames';
import { AppStore } from '#app/core/state/app.store';
import { FeatureKey, type OrgKind } from '#app/core/state/codes';
import { FeatureService } from './feature.service';
import { loadCode } from './load-code';
import type { Breadcrumb, ReportingClient, ReportingSettings, ReportLevel, ReportOptions } from './reporting-client';

/** The kind of user as error reports tag it. */
const UserType = {
  Student: 'student',
  Teacher: 'teacher',
  Child: 'child',
  Parent: 'parent',
  Tutee: 'tutee',
  Tutor: 'tutor',
  TrusteeStudent: 'trusteeStudent',
  Trustee: 'trustee',
  Trust: 'trust',
} as const;
type UserType = (typeof UserType)[keyof typeof UserType];

const userTypes: Record<OrgKind, { student: UserType; manager: UserType }> = {
  s: { student: UserType.Student, manager: UserType.Teacher },
  f: { student: UserType.Child, manager: UserType.Parent },
  t: { student: UserType.Tutee, manager: UserType.Tutor },
  r: { student: UserType.TrusteeStudent, manager: UserType.Trustee },
};

function userTypeOf(kind: OrgKind | null | undefined, isStudent: boolean): UserType {
  const types = kind && userTypes[kind];
  if (!types) return UserType.Teacher;
  return isStudent ? types.student : types.manager;
}

/**
 * Starts the reporting library. Its code loads when the device is idle, because nothing that the user waits for needs
 * it.
 */
export const REPORTING_CLIENT = new InjectionToken<(settings: ReportingSettings) => Promise<ReportingClient>>(
  'error-reporting client',
  {
    factory: () => async (settings) => {
      const [{ startReporting }] = await Promise.all([loadCode(() => import('./reporting-client')), whenIdle()]);
      return startReporting(settings);
    },
  },
);

/** A user without a name; the reporting service fills in the address of the sender. */
const anyone = { ip_address: '{{auto}}' };
/** The organisation's id and kind each go by two names. */
const signInTags = ['orgId', 'orgType', 'org.id', 'org.type', 'role', 'userType'];

/**
 * Sends reports to the error-reporting service; nothing else does. Only production builds send anything: critical
 * reports always, the others for organisations that have the feature. No call waits, and none fails.
 */
@Service()
export class ErrorReportService {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly features = inject(FeatureService);
  private readonly start = inject(REPORTING_CLIENT);
  private client: Promise<ReportingClient | null> | null = null;

  reportingEnabled(): boolean {
    return (
      this.features.isFeatureEnabled(FeatureKey.errorReportsEnabled) ||
      this.features.isFeatureEnabled(FeatureKey.errorReportReplayEnabled)
    );
  }

  /**
   * Tells the reporting service who has signed in, if the organisation has the feature. Otherwise nothing is collected
   * any more.
   */
  loginReporting(): void {
    const { user, org, isStudent } = this.store;
    if (!this.reportingEnabled()) return this.resetReporting();
    this.setEnabled(true);
    const records = this.features.isFeatureEnabled(FeatureKey.errorReportReplayEnabled);
    const id = org?.id;
    const type = org?.fullType;
    this.use((client) => {
      client.record(records);
      client.setUser({ id: user?.id, username: user?.username, email: user?.email, ...anyone });
      client.setTags({
        orgId: id,
        orgType: type,
        'org.id': id,
        'org.type': type,
        role: isStudent ? 'student' : 'teacher',
        userType: userTypeOf(org?.type, isStudent),
      });
      client.setContext('org', { name: org?.name, type, id });
    });
  }

  /** Forgets who was signed in and what they did, at every logout. */
  resetReporting(): void {
    if (this.client) {
      this.use((client) => {
        client.record(false);
        client.forgetSteps();
        client.setUser(anyone);
        client.setTags(Object.fromEntries(signInTags.map((tag) => [tag, undefined])));
        client.setContext('org', null);
      });
    }
    this.setEnabled(false);
  }

  /** Switches on or off that the library reports failures which it notices by itself. */
  setEnabled(on: boolean): void {
    if (!on && !this.client) return;
    this.use((client) => (client.enabled = on));
  }

  captureException(error: unknown, options?: ReportOptions): void {
    this.whenEnabled((client) => client.captureException(error, options));
  }

  captureMessage(message: string, options?: ReportOptions & { level?: ReportLevel }): void {
    this.whenEnabled((client) => client.captureMessage(message, options));
  }

  captureCritical(error: unknown, options?: ReportOptions): void {
    this.send((client) => client.captureException(error, critical(options)));
  }

  captureCriticalMessage(message: string, options?: ReportOptions & { level?: ReportLevel }): void {
    this.send((client) => client.captureMessage(message, critical(options)));
  }

  addBreadcrumb(breadcrumb: Breadcrumb): void {
    const timestamp = Date.now() / 1000;
    this.whenEnabled((client) => client.addBreadcrumb({ level: 'info', timestamp, ...breadcrumb }));
  }

  setTag(name: string, value: string): void {
    this.whenEnabled((client) => client.setTags({ [name]: value }));
  }

  /** The address that reports go to, those of the phone app included; null where the deployment has no reporting. */
  get endpoint(): string | null {
    const { errorReportHost, errorReportKeys, errorReportSecondProject } = environment;
    // Both projects have a number at the reporting service.
    const [key, project] = errorReportSecondProject ? [errorReportKeys.second, 24] : [errorReportKeys.first, 21];
    return errorReportHost ? `https://${key}@${errorReportHost}/${project}` : null;
  }

  private whenEnabled(action: (client: ReportingClient) => void): void {
    if (this.reportingEnabled()) this.send(action);
  }

  /** Sends a report that is made by hand, also while nothing else is collected. */
  private send(action: (client: ReportingClient) => void): void {
    this.use((client) => {
      const { enabled } = client;
      client.enabled = true;
      try {
        action(client);
      } finally {
        client.enabled = enabled;
      }
    });
  }

  private use(action: (client: ReportingClient) => void): void {
    if (!environment.production || !environment.errorReportHost) return;
    this.client ??= this.start(this.settings()).catch(() => (this.client = null));
    void this.client.then((client) => client && action(client)).catch(() => undefined);
  }

  private settings(): ReportingSettings {
    const { previewHosts } = environment;
    const preview = previewHosts.some((suffix) => location.hostname.endsWith(suffix));
    return {
      endpoint: this.endpoint ?? '',
      release: `qlvo@${this.appInfo.version}`,
      environment: preview ? 'preview' : 'production',
      replay: this.features.isFeatureEnabled(FeatureKey.errorReportReplayEnabled),
      traced: tracedAddresses(environment.qlvoAPI, environment.dvpugs),
    };
  }

  // No screen asks for what follows yet

  setContext(name: string, context: Record<string, unknown>): void {
    this.whenEnabled((client) => client.setContext(name, context));
  }

  getUserType(): UserType {
    return userTypeOf(this.store.org?.type, this.store.isStudent);
  }
}

const critical = (options?: ReportOptions & { level?: ReportLevel }) => ({
  ...options,
  tags: { 'dv.critical': 'true', ...options?.tags },
});

/**
 * The hosts whose requests may carry the headers of a trace: the product's own, without its public site and the account
 * service, and this machine.
 */
function tracedAddresses(productAddress: string, accountAddress: string): RegExp[] {
  const escape = (text: string) => text.replace(/[.\\]/g, '\\$&');
  const domain = new URL(productAddress).hostname.replace(/^www\./, '');
  const [accountHost] = new URL(accountAddress).hostname.split('.');
  return [
    new RegExp(`^https://(?!(?:www|${escape(accountHost)})\\.)[a-z0-9-]+\\.${escape(domain)}/`),
    /^https?:\/\/localhost(?::\d+)?\//,
  ];
}
