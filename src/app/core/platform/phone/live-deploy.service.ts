/*
 * Asks the phone's update plugin for newer web content on a timer and installs what it finds.
 * startLiveDeploy reads the device, subscribes to the timer, then finds channel and key; the timed
 * checks wait at ready$ until that is done, because they take the key from AppStore. A package
 * goes from checkForUpdate through checkInstallMode to syncUpdates, whose codes actOnStatus turns
 * into signals that tell the state. Checks and syncs read updatesDisabled afresh when they begin,
 * and syncInFlight keeps two runs of the plugin's sync from overlapping.
 */
import { computed, inject, Service, signal } from '@angular/core';
import {
  catchError,
  defer,
  EMPTY,
  exhaustMap,
  filter,
  finalize,
  firstValueFrom,
  from,
  type Observable,
  of,
  Subject,
  switchMap,
  take,
  takeUntil,
  tap,
  timer,
} from 'rxjs';
import { toObservable } from '@angular/core/rxjs-interop';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { capitalised } from '#app/core/display/capitalised';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import {
  describeError,
  logTime,
  maskKey,
  safeStringify,
  type LiveDeployLogEntry,
  type LogLevel,
} from './live-deploy-log';
import { InstallMode, type DeviceInfo, type DownloadProgress, type UpdatePackage } from './phone-plugins';
import { PhoneService } from './phone.service';

/**
 * The plugin's syncStatus events are looked up by these numbers, so a changed number would show
 * and log the wrong step.
 */
export const SyncStatus = {
  UP_TO_DATE: 0,
  UPDATE_INSTALLED: 1,
  UPDATE_IGNORED: 2,
  ERROR: 3,
  IN_PROGRESS: 4,
  CHECKING_FOR_UPDATE: 5,
  AWAITING_USER_ACTION: 6,
  DOWNLOADING_PACKAGE: 7,
  INSTALLING_UPDATE: 8,
} as const;

const updateStatuses = {
  // No step leads to this one.
  available: 'Available Update',
  downloading: 'Downloading Update',
  installing: 'Installing Update',
  upToDate: 'Up to date',
  checking: 'Checking Update',
  inProgress: 'In Progress',
  failed: 'Failed to Update',
  error: 'Sync Error',
  installed: 'Update Installed, Waiting App Restart.',
  ignored: 'Update ignored.',
} as const;
/**
 * Taken from the table, so that a status can't exist without its text.
 */
type UpdateStatus = keyof typeof updateStatuses;

/** What the steps of the plugin show. While it waits for the user, the status stays as it was. */
const statusOfCode: Partial<Record<number, UpdateStatus>> = {
  [SyncStatus.UP_TO_DATE]: 'upToDate',
  [SyncStatus.UPDATE_INSTALLED]: 'installed',
  [SyncStatus.UPDATE_IGNORED]: 'ignored',
  [SyncStatus.ERROR]: 'error',
  [SyncStatus.IN_PROGRESS]: 'inProgress',
  [SyncStatus.CHECKING_FOR_UPDATE]: 'checking',
  [SyncStatus.DOWNLOADING_PACKAGE]: 'downloading',
  [SyncStatus.INSTALLING_UPDATE]: 'installing',
};

const CHANNEL_KEY = 'deployment-channel';
/** Key in the browser's local storage; its value is "true" while this device takes no updates. */
export const updateToggleKey = 'qlvo_live_updates_disabled';
const CHECK_EVERY_MS = 20 * 60_000;
/**
 * The log lives in memory and is copied at each entry, so its length is bounded.
 */
const maxLogEntries = 300;

/** Keeps the web content of the phone apps up to date between two releases in the store. */
@Service()
export class LiveDeployService {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly storage = inject(StorageService);
  private readonly phone = inject(PhoneService);
  /**
   * Without the plugin, checks give null and syncs emit a single null, so callers need no test of
   * their own.
   */
  private readonly plugin = this.phone.plugin('LiveUpdate');

  /** Whether this device neither looks for updates, nor installs, nor confirms any. Only for debugging. */
  readonly updatesDisabled = signal(this.readDisabledFlag());
  readonly currentPackage = signal<UpdatePackage | null>(null);
  /**
   * Tells a null package that was looked up from one that nobody has asked for yet. It turns true
   * after a failed lookup too.
   */
  readonly currentPackageLoaded = signal(false);
  /** The last step, in words. */
  readonly tracking = signal('');
  /**
   * The last code together with its words, such as "7, Downloading Update"; statusText has the
   * words alone.
   */
  readonly status = signal('');
  /** Label of the newest package that the server named. */
  readonly version = signal('');
  readonly package = signal('');
  /** How far the download is. */
  readonly progress = signal('');
  /**
   * Newest entry first. Each change makes a new array, which is how the signal notices it.
   */
  readonly logs = signal<readonly LiveDeployLogEntry[]>([]);

  private readonly updateStatus = signal<UpdateStatus>('checking');
  readonly statusText = computed(() => updateStatuses[this.updateStatus()]);
  private readonly initialSetup = signal(false);
  /**
   * Each tick of the timer subscribes to this anew. Before the setup it waits; afterwards the
   * replayed true lets the tick pass. It is a field because toObservable needs an injection
   * context.
   */
  private readonly ready$ = toObservable(this.initialSetup).pipe(filter(Boolean), take(1));
  private logSeq = 0;
  /**
   * True from the start of a sync until its stream ends, fails or is unsubscribed.
   */
  private syncInFlight = false;
  /**
   * Stays empty when the device can't be asked, so name and version read as empty strings.
   */
  private device: DeviceInfo = {};

  get platform() {
    return { android: this.phone.platform === 'android', ios: this.phone.platform === 'ios' };
  }

  get osName(): string {
    return this.device.platform ?? '';
  }

  get osVersion(): string {
    return this.device.osVersion ?? '';
  }

  /** Prepares channel and key, then looks for updates now and every twenty minutes. */
  async startLiveDeploy(): Promise<void> {
    // Must come before the test for old devices below, which reads the version from here. A
    // missing plugin or a failed call gives an empty object, and then the device counts as recent
    // enough.
    this.device =
      (await this.phone
        .plugin('Device')
        ?.getInfo()
        .catch(() => undefined)) ?? {};
    this.record('startLiveDeploy', 'Starting live deploy', 'info', {
      platform: this.platform.ios ? 'ios' : 'android',
      deviceType: this.appInfo.deviceType,
      osVersion: this.osVersion,
      appVersion: this.appInfo.version,
    });
    this.tracking.set('Starting live deploy');
    // Leaves before channel and key are looked up, so ready$ stays shut and no timer runs.
    if (this.updatesDisabled()) {
      this.record('startLiveDeploy', 'Updates are switched off by the debug toggle: no check, no sync', 'warn');
      this.tracking.set('Live deploy disabled by debug toggle');
      return;
    }
    if (!this.plugin || this.skipLiveDeployForThisDevice()) {
      this.record('startLiveDeploy', 'Live deploy is skipped for this device', 'warn', { osVersion: this.osVersion });
      return;
    }
    this.selectDefaultStatus();
    // The first tick comes at once and waits at ready$ while the next two steps run, so
    // subscribing this early sends no request without the setup.
    this.initUpdateChecker().subscribe();
    // The key is looked up by channel, so the channel has to be in the store first. The default
    // value keeps the promise from rejecting should the stream end without a value.
    await firstValueFrom(this.initChannel(), { defaultValue: undefined });
    this.setDeploymentKey();
  }

  initUpdateChecker(): Observable<unknown> {
    if (this.updatesDisabled()) {
      this.record('initUpdateChecker', 'The update checker is not scheduled: updates are switched off', 'warn');
      return EMPTY;
    }
    // exhaustMap drops ticks that come while a check is waiting or under way, so a slow server
    // never has two timed checks at once. The installation starts outside it, so a tick may well
    // come during a sync; syncInFlight deals with that.
    return timer(0, CHECK_EVERY_MS).pipe(
      tap(() => this.record('initUpdateChecker', 'Update check tick fired')),
      exhaustMap(() => this.ready$.pipe(switchMap(() => this.checkForUpdate()))),
      tap((update) => this.checkInstallMode(update)),
    );
  }

  /** Asks the update server for a newer package. Gives null when there is none, or when the server can't be asked. */
  checkForUpdate(): Observable<UpdatePackage | null> {
    // Deferred, so that the toggle and the key are read at each subscription and not when the
    // stream is put together.
    return defer(async () => {
      const step = 'checkForUpdate';
      if (this.updatesDisabled()) {
        this.record(step, 'The update check is refused: updates are switched off', 'warn');
        return null;
      }
      if (!this.plugin) return null;
      const { deploymentChannel, deploymentChannelKey } = this.store;
      // Log and tracking get the masked key; the plugin gets the whole one further down.
      const deploymentKey = maskKey(deploymentChannelKey);
      this.record(step, 'Requesting update information', 'info', { deploymentChannel, deploymentKey });
      this.tracking.set(`${deploymentKey}, deploymentt channel key CHECKFORUPDATE()`);
      try {
        const { package: update } = await this.plugin.checkForUpdate({ deploymentKey: deploymentChannelKey });
        if (update) this.record(step, 'Server returned a remote package', 'success', update);
        else this.record(step, 'Server reports app is up to date (no package)');
        this.tracking.set(`${safeStringify(update)} CHECKFORUPDATE()`);
        return update;
      } catch (error) {
        this.record(step, 'checkForUpdate request failed', 'error', describeError(error));
        // An error let through here would end the timer's stream, and with it all later checks.
        // Null keeps it going until the next tick.
        return null;
      }
    });
  }

  /** Installs the package that a check has found, even if it failed to install before. */
  checkInstallMode(update: UpdatePackage | null): void {
    const step = 'checkInstallMode';
    this.record(
      step,
      update ? 'Evaluating remote package' : 'No remote package to install',
      'info',
      update ?? undefined,
    );
    const text = `${JSON.stringify(update)}, remote package`;
    this.tracking.set(text);
    this.package.set(text);
    if (!update) {
      this.updateStatus.set('upToDate');
      this.record(step, 'The app is up to date', 'success');
      this.tracking.set('The app is up to date.');
      return;
    }
    // Only marks the earlier failure and goes on to the sync, whose first code with a status of
    // its own replaces the mark.
    if (update.failedInstall) {
      this.updateStatus.set('failed');
      this.record(step, 'This package previously failed to install', 'error');
    }
    this.version.set(update.label);
    this.record(step, `Starting sync for package ${update.label} (mandatory: ${update.isMandatory})`);
    // Nobody waits for this sync. A failure arrives as null and not as an error, so the
    // subscription needs no error handler.
    this.syncUpdates().subscribe((code) => this.actOnStatus(code, update.isMandatory));
  }

  /** Downloads and installs the newest package. Emits the codes of the steps, or a single null when it can't run. */
  syncUpdates(): Observable<number | null> {
    // Deferred, so that the flag below is tested and set in one go when somebody subscribes, and
    // not earlier.
    return defer(() => {
      const step = 'syncUpdates';
      if (this.updatesDisabled()) {
        this.record(step, 'The sync is refused; a pending update will roll back on the next restart', 'warn');
        return of(null);
      }
      const { plugin } = this;
      if (!plugin) return of(null);
      // This answer has no finalize, so a refused request can't clear the flag of the sync that is
      // running.
      if (this.syncInFlight) return of(SyncStatus.IN_PROGRESS);
      this.syncInFlight = true;
      const { deploymentChannelKey: deploymentKey } = this.store;
      this.record(step, 'Calling sync()', 'info', {
        deploymentKey: maskKey(deploymentKey),
        installMode: 'ON_NEXT_RESUME',
        mandatoryInstallMode: 'IMMEDIATE',
      });
      // The statuses are logged before catchError, so the null that stands for a failure isn't
      // logged as a status. finalize clears the flag on every way out; without it, one failed sync
      // would block the later ones.
      return this.syncSteps(deploymentKey).pipe(
        tap((syncStatus) =>
          this.record(step, `sync() emitted status ${this.syncStatusLabel(syncStatus)}`, 'info', { syncStatus }),
        ),
        catchError((error) => {
          this.record(step, 'sync() failed', 'error', describeError(error));
          this.tracking.set(`${String(error)}, SYNCUPDATES() error`);
          return of(null);
        }),
        finalize(() => (this.syncInFlight = false)),
      );
    });
  }

  /**
   * Turns one code of a sync into status, texts and log entries. Null means that the sync was
   * refused or failed, and changes nothing here.
   */
  actOnStatus(code: number | null | undefined, isMandatory: boolean): void {
    // Compares with null because UP_TO_DATE is 0 and must get through.
    if (code == null) return;
    const step = 'actOnStatus';
    const label = this.syncStatusLabel(code);
    this.record(step, `Sync status → ${label}`, 'info', { syncStatus: code, label, isImmediate: isMandatory });
    this.tracking.set(`${code} actOnStatus()`);
    // Codes without an entry, such as 6 while the user is asked, leave the former status in place.
    const status = statusOfCode[code];
    if (status) this.updateStatus.set(status);
    if (code === SyncStatus.UPDATE_INSTALLED) this.noteInstalled(isMandatory);
    else if (code === SyncStatus.UPDATE_IGNORED) this.record(step, 'Update ignored by user/policy', 'warn');
    else if (code === SyncStatus.ERROR) this.record(step, 'Sync reported an ERROR status', 'error');
    else if (code === SyncStatus.IN_PROGRESS) {
      this.record(step, 'A sync is already in progress (this request was a no-op)', 'warn');
    }
    // Has to follow the change of updateStatus, since statusText is worked out from it. Code 0
    // gives "0, Up to date".
    this.status.set(`${code}, ${this.statusText()}`);
  }

  /** Finds the release channel that was chosen on this device; "Production" where none is known. */
  initChannel(): Observable<void> {
    return defer(async () => {
      this.record('initChannel', 'Resolving saved deployment channel');
      this.tracking.set('initChannel()');
      // A failed read counts as no saved channel, so the start goes on with the default.
      const saved = await this.getSavedDeploymentChannel().catch((error) => {
        this.record('initChannel', 'The saved channel could not be read', 'warn', describeError(error));
        return null;
      });
      this.store.deploymentChannel = capitalised(saved || this.setAndGetDefaultChannel());
      this.record('initChannel', `Deployment channel set to ${this.store.deploymentChannel}`);
    });
  }

  /** Finds the deployment key for this device and channel. */
  setDeploymentKey(): void {
    // Read before the key is replaced below; afterwards a first call would look like a later one.
    const isFirst = !this.store.deploymentChannelKey;
    this.tracking.set('setDeploymentKey()');
    // The keys are listed in lower case: "Production" is looked up as "production".
    const channel = (this.store.deploymentChannel ?? '').toLowerCase();
    const { deviceType } = this.appInfo;
    // The platform decides for iOS; otherwise the device type tells Amazon from Android, which
    // have separate keys. Any other type gives null, and the key in the store stays as it is.
    const device = this.platform.ios ? 'ios' : deviceType === 'amazon' || deviceType === 'android' ? deviceType : null;
    if (device) {
      const keys: Readonly<Record<string, string | undefined>> = environment.updateKeys[device];
      // A channel that isn't listed clears the key, so the key of the former channel isn't used
      // for it.
      this.store.deploymentChannelKey = keys[channel] ?? null;
    }
    const { deploymentChannelKey: key } = this.store;
    this.record('setDeploymentKey', `Deployment key resolved for ${channel}`, key ? 'info' : 'warn', {
      channel,
      deviceType,
      deploymentKey: maskKey(key),
    });
    if (!isFirst) return;
    this.record('setDeploymentKey', 'Initial setup complete — update checker is now armed', 'success');
    // Lets the waiting tick through ready$, so the key must be in the store by now.
    this.initialSetup.set(true);
  }

  /**
   * Rejects when the storage fails; the caller handles that.
   */
  getSavedDeploymentChannel(): Promise<string | null> {
    return this.storage.getItem<string>(CHANNEL_KEY);
  }

  setAndGetDefaultChannel(): string {
    // Doesn't wait for the write. If it fails, the next start finds no channel and comes to the
    // same default.
    this.storage.setItem(CHANNEL_KEY, 'Production').catch(() => undefined);
    return 'Production';
  }

  /**
   * Stores the channel for the next start. The deployment key follows `AppStore.deploymentChannel` instead.
   */
  async setDeploymentChannel(channel: string): Promise<void> {
    this.record('setDeploymentChannel', `Switching channel to ${channel}`);
    // A failed write is only logged, and the key is looked up all the same.
    await this.storage
      .setItem(CHANNEL_KEY, channel)
      .catch((error) => this.record('setDeploymentChannel', 'The channel was not kept', 'warn', describeError(error)));
    this.setDeploymentKey();
  }

  selectDefaultStatus(): void {
    this.updateStatus.set('checking');
  }

  /** Looks for an update and only logs what it found. */
  async checkUpdate(): Promise<void> {
    const step = 'checkUpdate';
    if (this.updatesDisabled()) {
      this.record(step, 'The manual check is refused: updates are switched off', 'warn');
      return;
    }
    if (!this.plugin) return;
    // Doesn't wait for ready$ as the timed check does, so it takes whatever key the store holds at
    // this moment.
    const { deploymentChannelKey: deploymentKey } = this.store;
    this.record(step, 'Manual check', 'info', { deploymentKey: maskKey(deploymentKey) });
    try {
      const { package: update } = await this.plugin.checkForUpdate({ deploymentKey });
      if (update) this.record(step, 'Manual check: server returned a package', 'success');
      else this.record(step, 'Manual check: app is up to date');
      this.tracking.set(`${JSON.stringify(update)} package`);
    } catch (error) {
      this.record(step, 'Manual check failed', 'error', describeError(error));
    }
  }

  /**
   * Acts on checks and syncs that begin afterwards; a sync under way goes on. Switching updates on
   * again doesn't start a timer that startLiveDeploy left out.
   */
  setUpdatesDisabled(disabled: boolean): void {
    // Set before the write, so that the choice holds for this session even if the browser refuses
    // to store it.
    this.updatesDisabled.set(disabled);
    try {
      localStorage.setItem(updateToggleKey, String(disabled));
    } catch {
      this.record('setUpdatesDisabled', 'Could not persist the toggle — it will apply for this session only', 'warn');
    }
    this.record('setUpdatesDisabled', `Updates are switched ${disabled ? 'off' : 'on again'}`, 'warn');
  }

  readDisabledFlag(): boolean {
    try {
      return localStorage.getItem(updateToggleKey) === 'true';
    } catch {
      // Can't call record() here: the initialiser of updatesDisabled runs this method before the
      // fields of the log exist.
      return false;
    }
  }

  async refreshCurrentPackage(): Promise<void> {
    const step = 'refreshCurrentPackage';
    try {
      // Null stands for a missing plugin as well as for the bundle of the store build; only the
      // latter is logged below.
      const current = (await this.plugin?.getCurrentPackage())?.package ?? null;
      this.currentPackage.set(current);
      if (current) this.record(step, `Running package ${current.label} for app version ${current.appVersion}`);
      else if (this.plugin) this.record(step, "Running the store build's own bundle");
    } catch (error) {
      this.record(step, 'getCurrentPackage() failed', 'error', describeError(error));
    }
    // Set after a failure too, so that whoever waits for the lookup isn't kept waiting. The
    // package then keeps its former value.
    this.currentPackageLoaded.set(true);
  }

  /** Adds an entry to the log, and writes it to the console. */
  record(step: string, message: string, level: LogLevel = 'info', data?: unknown): void {
    // An entry without data has no such field at all, while null is kept as the text "null".
    const entry: LiveDeployLogEntry = {
      seq: ++this.logSeq,
      time: logTime(),
      step,
      level,
      message,
      ...(data !== undefined && { data: safeStringify(data) }),
    };
    // Puts the new entry in front and cuts at the end, so entry 301 pushes out the oldest one.
    this.logs.update((logs) => [entry, ...logs].slice(0, maxLogEntries));
    const line = `[live updates] ${entry.time} ${step}: ${message}`;
    if (level === 'error') console.error(line, data ?? '');
    else if (level === 'warn') console.warn(line, data ?? '');
    // eslint-disable-next-line no-console -- for whoever debugs an update on a device
    else console.info(line, data ?? '');
  }

  clearLogs(): void {
    this.logs.set([]);
    // Reset before the next line, so that "Logs cleared" becomes entry 1.
    this.logSeq = 0;
    this.record('clearLogs', 'Logs cleared');
  }

  /** The log as text, the oldest entry first. */
  exportLogs(): string {
    // toReversed works on a copy; reverse would turn round the array that the signal holds.
    return this.logs()
      .toReversed()
      .map(({ time, level, step, message, data }) => {
        const line = `[${time}] ${level.toUpperCase()} ${step}: ${message}`;
        return data ? `${line}\n${data}` : line;
      })
      .join('\n');
  }

  /** Names a step of the plugin for the log. Waiting for the user counts as unknown, like a code that isn't listed. */
  syncStatusLabel(code: number | null): string {
    // Searches by value: 0 gives "UP_TO_DATE", while 6, null or an unlisted 42 end up as
    // "UNKNOWN(…)" with the code inside.
    const name = Object.entries(SyncStatus).find(([, value]) => value === code)?.[0];
    return name && code !== SyncStatus.AWAITING_USER_ACTION ? name : `UNKNOWN(${code})`;
  }

  /** Whether this device is too old for updates: iOS 10 and older. An unknown version gets them. */
  skipLiveDeployForThisDevice(): boolean {
    // Only the leading number counts: "10.3.1" gives 10 and is skipped, "11.0" gives 11 and is
    // not. Text without a number gives NaN, which is not <= 10, so that device gets updates.
    return this.platform.ios && !!this.osVersion && Number.parseInt(this.osVersion, 10) <= 10;
  }

  /** Runs the update plugin and emits the steps that it reports. */
  private syncSteps(deploymentKey: string | null): Observable<number> {
    // syncUpdates, which calls this, has already returned if there is no plugin.
    const plugin = this.plugin!;
    // Keeps nothing for late subscribers, so the stream must have its subscriber before the plugin
    // reports a step.
    const steps = new Subject<number>();
    const over = new Subject<void>();
    const run = async () => {
      // Both listeners are in place before sync starts, so its first steps aren't missed.
      const listeners = await Promise.all([
        plugin.addListener('syncStatus', ({ status }) => steps.next(status)),
        plugin.addListener('downloadProgress', (progress) => this.showProgress(progress)),
      ]);
      try {
        await plugin.sync({
          deploymentKey,
          installMode: InstallMode.ON_NEXT_RESUME,
          mandatoryInstallMode: InstallMode.IMMEDIATE,
          minimumBackgroundDuration: 1,
        });
        // The plugin's steps have no end of their own; the settled sync call is what completes the
        // stream.
        over.next();
      } catch (error) {
        steps.error(error);
      } finally {
        // Runs after success and failure alike. Listeners left over would report the steps of the
        // next sync to this finished one as well.
        for (const listener of listeners) void listener.remove();
      }
    };
    return defer(() => {
      // run() gets no further than registering listeners before its first await, so the stream
      // returned below is subscribed to by the time sync begins. The handler here passes on a
      // failed registration, which happens outside the try block of run().
      from(run()).subscribe({ error: (error) => steps.error(error) });
      return steps.pipe(takeUntil(over));
    });
  }

  private showProgress(progress: DownloadProgress): void {
    const { receivedBytes, totalBytes } = progress;
    // Without a known total there is nothing to divide by, so the raw report is shown. Otherwise
    // 300 of 1200 bytes become "25% (300/1200 bytes)".
    if (totalBytes > 0) {
      const percent = Math.round((receivedBytes / totalBytes) * 100);
      this.progress.set(`${percent}% (${receivedBytes}/${totalBytes} bytes)`);
      this.record('downloadProgress', `Downloading ${percent}%`);
    } else {
      this.progress.set(`${JSON.stringify(progress)} progress`);
      this.record('downloadProgress', 'Download progress', 'info', progress);
    }
  }

  private noteInstalled(isMandatory: boolean): void {
    this.record('actOnStatus', 'Update installed — waiting for app restart to apply', 'success');
    // An optional package was installed with ON_NEXT_RESUME, so the user can go on working
    // undisturbed.
    if (!isMandatory) return;
    // The plugin restarts the app by itself.
    this.record('actOnStatus', 'Mandatory update — showing splash screen and restarting');
    // A splash screen that is missing or fails to show is ignored, as the installation doesn't
    // depend on it.
    this.phone
      .plugin('SplashScreen')
      ?.show()
      .catch(() => undefined);
  }
}
