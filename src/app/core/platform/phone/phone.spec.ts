/*
 * Tests the phone side of the client in two groups. The first puts a `PhoneStandIn` in the place
 * of `PhoneService`, so that updates, downloads and the system's version run through the real
 * services but end in recorded calls. A test shapes the phone through its public fields, often
 * before it injects the service that reads them. The second group checks how user agent strings
 * are told apart, and how touch and width decide whether there are keys.
 */
import { TestBed } from '@angular/core/testing';
import { provideHttpClient } from '@angular/common/http';
import { provideTranslateService } from '@ngx-translate/core';
import localforage from 'localforage';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { AppStore } from '#app/core/state/app.store';
import { CsvExport } from '#app/core/platform/csv-export';
import { maskKey } from './live-deploy-log';
import { LiveDeployService, SyncStatus, updateToggleKey } from './live-deploy.service';
import { MobileService } from './mobile.service';
import type { LiveUpdatePlugin, PhonePlugins, UpdatePackage } from './phone-plugins';
import { PhoneService } from './phone.service';
import { UpdateService } from './update.service';
import { browserOf, browserPlatform } from './user-agent';

const update: UpdatePackage = { label: 'v7', appVersion: '4.26', isMandatory: true, failedInstall: false };
/**
 * The log test expects the masked form "…roid", so the last four characters matter.
 */
const productionKey = 'production-key-of-android';

/** Stands in for the phone app around the client. */
class PhoneStandIn {
  readonly isPhoneApp = true;
  platform: 'android' | 'ios' = 'android';
  /**
   * Read when `getInfo` is called. `MobileService` calls it in its constructor, so a test has to
   * set this before it injects that service.
   */
  osVersion = '14';
  offered: UpdatePackage | null = update;
  /**
   * The statuses that `sync` sends to the listener, in this order.
   */
  steps: number[] = [SyncStatus.DOWNLOADING_PACKAGE, SyncStatus.UPDATE_INSTALLED];
  readonly written = vi.fn(async (_file: { path: string; data: string }) => ({ uri: '' }));
  readonly alerts = vi.fn(async () => undefined);
  readonly splash = vi.fn(async () => undefined);
  readonly checks = vi.fn();
  readonly syncs = vi.fn();
  private onStatus: (event: { status: number }) => void = () => undefined;

  /**
   * Must stay below the mocks: `Dialog`, `Filesystem` and `SplashScreen` take `this.alerts`,
   * `this.written` and `this.splash` while the object is built. A plugin without an entry here
   * comes back as undefined, just as in an app that lacks it.
   */
  private readonly plugins: Partial<PhonePlugins> = {
    Device: { getInfo: async () => ({ platform: 'android', osVersion: this.osVersion }) },
    Dialog: { alert: this.alerts },
    Filesystem: { writeFile: this.written, readFile: async () => ({ data: '' }) },
    SplashScreen: { show: this.splash, hide: async () => undefined },
    LiveUpdate: {
      checkForUpdate: async (options) => {
        this.checks(options.deploymentKey);
        return { package: this.offered };
      },
      getCurrentPackage: async () => ({ package: null }),
      notifyApplicationReady: async () => undefined,
      // Records the call before it sends a status. When a test makes `syncs` throw, the promise
      // therefore rejects and the listener hears nothing.
      sync: async (options) => {
        this.syncs(options);
        for (const status of this.steps) this.onStatus({ status });
      },
      // One function serves both events; the type `never` lets it fit both listeners. Only the
      // latest listener for "syncStatus" is kept, and one for "downloadProgress" is never called.
      addListener: async (event: string, listener: never) => {
        if (event === 'syncStatus') this.onStatus = listener;
        return { remove: async () => undefined };
      },
    } as LiveUpdatePlugin,
  };
  plugin = <Name extends keyof PhonePlugins>(name: Name) => this.plugins[name];
}

describe('the phone app', () => {
  let phone: PhoneStandIn;
  let store: AppStore;
  const updates = () => TestBed.inject(LiveDeployService);

  beforeEach(async () => {
    for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
    // Both stores outlive a test, so a channel, a toggle or a game count left there would change
    // the next one.
    await localforage.clear();
    localStorage.clear();
    Object.assign(environment.updateKeys.android, { production: productionKey, staging: 'staging-key' });
    phone = new PhoneStandIn();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        { provide: PhoneService, useValue: phone },
        { provide: LogApi, useValue: { recordVersionUpdate: vi.fn(() => []) } },
      ],
    });
    store = TestBed.inject(AppStore);
    TestBed.inject(AppInfoService).deviceType = 'android';
  });
  // Gives back the spied methods, such as the storage calls that some tests make fail.
  afterEach(() => vi.restoreAllMocks());

  // The version is matched as part of a longer text: "android 6.0.1" contains "Android 6.0" when
  // case is ignored, while "android 7.0" contains none of the listed versions.
  it.each([
    ['6.0.1', true],
    ['7.0', false],
    ['7.1.1', true],
    ['14', false],
  ])('knows whether Android %s is too old', async (version, isDeprecated) => {
    phone.osVersion = version;
    const mobile = TestBed.inject(MobileService);
    // Until the device has answered, `osVersion` describes the browser, so the check has to wait
    // for the store.
    await vi.waitFor(() => expect(store.osVersion).toBe(`android ${version}`));
    expect(!!mobile.isDeprecatedAndroidVersion()).toBe(isDeprecated);
  });

  it('finds, loads and installs a mandatory update at the first start', async () => {
    await updates().startLiveDeploy();
    TestBed.tick();
    await vi.waitFor(() => expect(phone.splash).toHaveBeenCalledOnce());
    expect(phone.checks).toHaveBeenCalledWith(productionKey);
    expect(updates().status()).toBe('1, Update Installed, Waiting App Restart.');
    expect(await localforage.getItem('deployment-channel')).toBe('Production');
    expect(updates().exportLogs()).not.toContain(productionKey);
  });

  it('takes the ordinary channel when the device has forgotten its own', async () => {
    vi.spyOn(localforage, 'getItem').mockRejectedValue(new Error('blocked'));
    await updates().startLiveDeploy();
    expect(store).toMatchObject({ deploymentChannel: 'Production', deploymentChannelKey: productionKey });
  });

  it('asks and installs nothing while the debug toggle is on', async () => {
    localStorage.setItem(updateToggleKey, 'true');
    await updates().startLiveDeploy();
    updates().syncUpdates().subscribe();
    await updates().checkUpdate();
    expect(phone.checks).not.toHaveBeenCalled();
    expect(phone.syncs).not.toHaveBeenCalled();
    expect(updates().tracking()).toBe('Live deploy disabled by debug toggle');
  });

  it('runs one sync at a time, and another one after a failure', async () => {
    const codes: (number | null)[] = [];
    // Throws once only, so the third sync below runs normally.
    phone.syncs.mockImplementationOnce(() => {
      throw new Error('no room');
    });
    updates()
      .syncUpdates()
      .subscribe((code) => codes.push(code));
    updates()
      .syncUpdates()
      .subscribe((code) => codes.push(code));
    // The second caller gets its code while the first sync still runs; the null for the failed
    // first one follows later.
    await vi.waitFor(() => expect(codes).toEqual([SyncStatus.IN_PROGRESS, null]));
    updates()
      .syncUpdates()
      .subscribe((code) => codes.push(code));
    await vi.waitFor(() => expect(codes.slice(2)).toEqual(phone.steps));
  });

  it('keeps the last three hundred log entries', () => {
    // Ten entries more than the log keeps.
    for (let count = 0; count < 310; count++) updates().record('test', `entry ${count}`);
    expect(updates().logs()).toHaveLength(300);
    updates().clearLogs();
    expect(updates().logs()).toMatchObject([{ seq: 1, message: 'Logs cleared' }]);
    expect([maskKey(''), maskKey('abc'), maskKey(productionKey)]).toEqual(['(none)', 'abc', '…roid']);
  });

  it('tells of a saved file only when it has been written', async () => {
    const mobile = TestBed.inject(MobileService);
    // `writeDownload` turns the blob back into Base64, so the data written must equal the text
    // after the comma.
    const file = mobile.dataURItoBlob('data:text/plain;base64,aGk=');
    await mobile.saveBlob('Class 4/5: "Who?".txt', file);
    // Five characters are replaced by one underscore each: the slash, the colon, the question mark
    // and both quotation marks.
    expect(phone.written.mock.calls[0][0]).toMatchObject({ path: 'Download/Class 4_5_ _Who__.txt', data: 'aGk=' });
    // No translations are loaded, so the dialog shows the key itself.
    expect(phone.alerts).toHaveBeenLastCalledWith({ message: 'serviceMessage.fileSaved' });
    const saveCsv = () => TestBed.inject(CsvExport).downloadCsv([{ score: 3 }], 'Battle results');
    await saveCsv();
    expect(phone.written.mock.lastCall?.[0]).toMatchObject({ path: 'Download/Battle results.csv' });
    // The folder is chosen anew at each write, so the same service now turns to the other one.
    store.appType = 'ios';
    await saveCsv();
    const reachable = { path: 'NoCloud/Battle results.csv', directory: 'DOCUMENTS' };
    expect(phone.written.mock.lastCall?.[0]).toMatchObject(reachable);
    phone.written.mockRejectedValueOnce({ code: 'ENOSPC' });
    await mobile.saveBlob('a.txt', file);
    expect(phone.alerts).toHaveBeenLastCalledWith({ message: 'serviceMessage.fileNotWritten' });
    phone.written.mockRejectedValueOnce({ code: 'ENOSPC' });
    // `saveBlob` turns the failure into a dialog, but the export hands it on to its caller.
    await expect(saveCsv()).rejects.toEqual({ code: 'ENOSPC' });
  });

  it('reloads after the first game and then after every third, if the count was kept', async () => {
    const service = TestBed.inject(UpdateService);
    const reload = vi.spyOn(service as unknown as { reload: () => void }, 'reload').mockReturnValue();
    // The numbers are running totals after each game: the first and the third game reload, the
    // second and the fourth don't.
    for (const reloads of [1, 1, 2, 2]) {
      await service.storeEnqueuedVersion('endGame');
      expect(reload).toHaveBeenCalledTimes(reloads);
    }
    // With the count gone, the next game would be a first one and reload. As the new count can't
    // be stored, the total stays at 2.
    await localforage.clear();
    vi.spyOn(localforage, 'setItem').mockRejectedValue(new Error('full'));
    await service.storeEnqueuedVersion('endGame');
    expect(reload).toHaveBeenCalledTimes(2);
  });
});

describe('browsers', () => {
  const chrome = 'AppleWebKit/537.36 (KHTML, like Gecko) Chrome/125.0 Safari/537.36';
  // Each row holds the user agent, the vendor, the platform and the browser. The two functions may
  // differ: the first row counts as `desktopChrome`, yet its browser is Opera. For Safari, the
  // version comes from "Version/17.4", not from "Safari/605". An unknown agent leaves just the
  // space between name and version.
  it.each([
    [`Mozilla/5.0 (Windows NT 10.0) ${chrome} OPR/110.0`, 'Google Inc.', 'desktopChrome', 'Opera 110.0'],
    ['Opera/9.80 (Windows NT 6.1) Presto/2.12', '', 'desktopOpera', 'Opera 9.80'],
    [
      'Mozilla/5.0 (Macintosh) AppleWebKit/605 Version/17.4 Safari/605',
      'Apple Computer, Inc.',
      'macOSWeb',
      'Safari 17.4',
    ],
    [
      'Mozilla/5.0 (iPhone) AppleWebKit/605 CriOS/125.0 Mobile Safari/604',
      'Apple Computer, Inc.',
      'iosChrome',
      'Chrome 125.0',
    ],
    [
      'Mozilla/5.0 (iPad) AppleWebKit/605 Version/17.4 Mobile Safari/604',
      'Apple Computer, Inc.',
      'iosSafari',
      'Safari 17.4',
    ],
    [`Mozilla/5.0 (Linux; Android 14) ${chrome}`, 'Google Inc.', 'androidWeb', 'Chrome 125.0'],
    ['Mozilla/5.0 (X11; Linux) Gecko/20100101 Firefox/126.0', '', 'desktopFirefox', 'Firefox 126.0'],
    ['something else', '', 'Unknown', ' '],
  ])('%s', (userAgent, vendor, platform, browser) => {
    expect(browserPlatform(userAgent, vendor)).toBe(platform);
    const { name, version } = browserOf(userAgent);
    expect(`${name} ${version}`).toBe(browser);
  });

  it('tells an iPad, which calls itself a Mac, from a computer with keys', () => {
    // Has to come before the injection, because `MobileService` reads the user agent once, into a
    // field.
    vi.stubGlobal('navigator', { userAgent: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)' });
    // Just below the limit of 1200, under which a touch device counts as a tablet.
    vi.stubGlobal('innerWidth', 1180);
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
    const mobile = TestBed.inject(MobileService);
    // With touch, this Mac passes for an iPad, and 1180 is narrow enough for a tablet, so no keys
    // are expected. Without touch it is a plain Mac, which has them.
    const isTouch = vi.spyOn(mobile, 'isTouch').mockReturnValue(true);
    expect(mobile.hasPhysicalKeyboard()).toBe(false);
    isTouch.mockReturnValue(false);
    expect(mobile.hasPhysicalKeyboard()).toBe(true);
    vi.unstubAllGlobals();
  });
});
