/** What the client asks of the phone app's plugins. Add an entry here for each further plugin that a screen uses. */
export interface PhonePlugins {
  AndroidPermissions: AndroidPermissionsPlugin;
  App: AppPlugin;
  Device: DevicePlugin;
  Dialog: DialogPlugin;
  ErrorReports: ErrorReportsPlugin;
  Filesystem: FilesystemPlugin;
  Gallery: GalleryPlugin;
  Haptics: HapticsPlugin;
  InAppBrowser: InAppBrowserPlugin;
  InAppReview: InAppReviewPlugin;
  LiveUpdate: LiveUpdatePlugin;
  Network: NetworkPlugin;
  ScreenOrientation: ScreenOrientationPlugin;
  SplashScreen: SplashScreenPlugin;
  Sqlite: SqlitePlugin;
  StatusBar: StatusBarPlugin;
  TextToSpeech: TextToSpeechPlugin;
  TextZoom: TextZoomPlugin;
}

/** Reports crashes of the app around the client. */
interface ErrorReportsPlugin {
  init(options: { dsn: string }): Promise<void>;
}

interface ScreenOrientationPlugin {
  lock(options: { orientation: 'portrait' }): Promise<void>;
}

interface StatusBarPlugin {
  hide(): Promise<void>;
}

interface TextZoomPlugin {
  /** @param options the value 1 keeps the page's own text size, whatever the system prefers */
  set(options: { value: number }): Promise<void>;
}

interface PluginListener {
  remove(): Promise<void>;
}

interface AppPlugin {
  exitApp?(): Promise<void>;
  /** Listens to the phone's back button. With a listener, the phone does nothing itself when it is pressed. */
  addListener(event: 'backButton', listener: () => void): Promise<PluginListener>;
}

export interface DeviceInfo {
  /** The platform's name, such as "android" or "ios". */
  platform?: string;
  osVersion?: string;
  model?: string;
}

interface DevicePlugin {
  getInfo(): Promise<DeviceInfo>;
}

interface DialogPlugin {
  alert(options: { title?: string; message: string }): Promise<void>;
}

interface FilesystemPlugin {
  /** @param options `data` is Base64; `recursive` makes missing folders */
  writeFile(options: {
    path: string;
    data: string;
    directory: 'DATA' | 'DOCUMENTS' | 'EXTERNAL_STORAGE';
    recursive?: boolean;
  }): Promise<{ uri: string }>;
  /** Reads a file; `data` is Base64. */
  readFile(options: { path: string; directory: 'DATA' }): Promise<{ data: string }>;
}

interface GalleryPlugin {
  /**
   * @param options `data` is a PNG in Base64; `prefix` begins its file's name; with `mediaScanner` the gallery shows it
   * at once
   */
  save(options: { data: string; prefix: string; mediaScanner: boolean }): Promise<void>;
}

interface AndroidPermissionsPlugin {
  checkPermission(options: { permission: 'WRITE_EXTERNAL_STORAGE' }): Promise<{ hasPermission: boolean }>;
  /** Asks the user for the right to write files. */
  requestPermission(options: { permission: 'WRITE_EXTERNAL_STORAGE' }): Promise<{ hasPermission: boolean }>;
}

interface NetworkPlugin {
  addListener(
    event: 'networkStatusChange',
    listener: (status: { connected: boolean }) => void,
  ): Promise<PluginListener>;
}

interface SplashScreenPlugin {
  show(): Promise<void>;
  hide(): Promise<void>;
}

export interface UpdatePackage {
  label: string;
  appVersion: string;
  isMandatory: boolean;
  /** This package was tried on this device before and did not start. */
  failedInstall: boolean;
  isFirstRun?: boolean;
}

export interface DownloadProgress {
  receivedBytes: number;
  totalBytes: number;
}

export const InstallMode = { IMMEDIATE: 0, ON_NEXT_RESTART: 1, ON_NEXT_RESUME: 2 } as const;
export type InstallMode = (typeof InstallMode)[keyof typeof InstallMode];

interface SyncOptions {
  deploymentKey: string | null;
  installMode: InstallMode;
  mandatoryInstallMode: InstallMode;
  /** Seconds in the background after which an installed package is applied. */
  minimumBackgroundDuration: number;
}

export interface LiveUpdatePlugin {
  /** The newer package of the deployment; none when the app is up to date. */
  checkForUpdate(options: { deploymentKey: string | null }): Promise<{ package: UpdatePackage | null }>;
  /** The package in use; none while it is the bundle that came from the store. */
  getCurrentPackage(): Promise<{ package: UpdatePackage | null }>;
  /** Resolves when the sync is over; its steps arrive as "syncStatus" events meanwhile. */
  sync(options: SyncOptions): Promise<void>;
  /** Confirms that the package in use has started; without it the plugin goes back to the one before. */
  notifyApplicationReady(): Promise<unknown>;
  addListener(event: 'syncStatus', listener: (event: { status: number }) => void): Promise<PluginListener>;
  addListener(event: 'downloadProgress', listener: (progress: DownloadProgress) => void): Promise<PluginListener>;
}

interface HapticsPlugin {
  notification(options: { type: 'ERROR' }): Promise<void>;
  impact(options: { style: 'HEAVY' }): Promise<void>;
}

interface InAppBrowserPlugin {
  open(options: { url: string; target: string }): Promise<void>;
}

export interface SqlitePlugin {
  /** Makes the database when it isn't there yet. */
  open(options: { database: string }): Promise<void>;
  /** @param options `values` take the places of the statement's question marks */
  query(options: {
    database: string;
    statement: string;
    values: string[];
  }): Promise<{ rows: Record<string, string>[] }>;
}

interface InAppReviewPlugin {
  isSupported(): Promise<{ supported: boolean }>;
  /** Shows the store's rating dialog; the status is "requested" when it was shown. */
  requestReview(): Promise<{ status: string }>;
}

interface TextToSpeechPlugin {
  speak(options: { text: string; locale: string; rate?: number }): Promise<void>;
}
