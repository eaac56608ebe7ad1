/**
 * Tells from the user agent, and from the vendor string for Safari, which browser runs the client.
 * There are two separate ways: browserOf walks an ordered table and takes the version from the
 * first pattern that matches, while browserPlatform collects flags that may overlap and returns at
 * the first test that holds. In both the order decides, because Edge and Opera also name Chrome,
 * and Chrome also names Safari.
 */
const browsers: readonly [name: string, pattern: RegExp][] = [
  ['Samsung Internet for Android', /SamsungBrowser\/([\d.]+)/],
  ['Edge', /Edg(?:e|A|iOS)?\/([\d.]+)/],
  ['Opera', /(?:OPR|Opera)\/([\d.]+)/],
  ['Firefox', /(?:Firefox|FxiOS)\/([\d.]+)/],
  ['Chrome', /(?:Chrome|CriOS)\/([\d.]+)/],
  ['Safari', /Version\/([\d.]+).*Safari/],
];

/** Reads the browser's name and version; both are empty for an unknown browser. */
export function browserOf(userAgent: string): { name: string; version: string } {
  for (const [name, pattern] of browsers) {
    const version = pattern.exec(userAgent)?.[1];
    // A text with "Chrome/120.0 Safari/537.36 Edg/120.0" gives Edge 120.0, as that row is tried
    // before Chrome.
    if (version) return { name, version };
  }
  return { name: '', version: '' };
}

export type DetailedPlatform =
  | 'iOSApp'
  | 'androidApp'
  | 'androidWeb'
  | 'macOSWeb'
  | 'iosSafari'
  | 'iosChrome'
  | 'desktopChrome'
  | 'desktopSafari'
  | 'desktopFirefox'
  | 'desktopOpera'
  | 'desktopIE'
  | 'desktopEdge'
  | 'Unknown';

interface BrowserFlags {
  isOpera: boolean;
  isChrome: boolean;
  isSafari: boolean;
  isFirefox: boolean;
  isIE: boolean;
  isEdge: boolean;
  isAndroid: boolean;
}

export const browserFlags = (userAgent: string, vendor: string): BrowserFlags => ({
  isOpera: /Opera|OPR/.test(userAgent),
  isChrome: userAgent.includes('Chrome'),
  isSafari: vendor.includes('Apple') && !/CriOS|FxiOS/.test(userAgent),
  isFirefox: userAgent.includes('Firefox'),
  isIE: userAgent.includes('MSIE'),
  isEdge: /edg/i.test(userAgent),
  isAndroid: /android/i.test(userAgent),
});

/** The platform that a browser runs on. Browsers whose user agent also names Chrome count as Chrome. */
export function browserPlatform(userAgent: string, vendor: string): DetailedPlatform {
  const flags = browserFlags(userAgent, vendor);
  const isIosDevice = /ipad|iphone/i.test(userAgent) && /webkit/i.test(userAgent);
  // Has to come first: browsers on Android also name Chrome or Firefox and would pass for desktop
  // ones below.
  if (flags.isAndroid) return 'androidWeb';
  // Safari on an iPhone names "Mobile", so it goes past this test to the next one.
  if (flags.isSafari && vendor.includes('Apple Computer') && !/mobi|android/i.test(userAgent)) return 'macOSWeb';
  // Only Chrome is told apart here; Firefox on an iPhone counts as iosSafari.
  if (isIosDevice) return /crios/i.test(userAgent) ? 'iosChrome' : 'iosSafari';
  if (flags.isChrome) return 'desktopChrome';
  if (flags.isSafari) return 'desktopSafari';
  if (flags.isFirefox) return 'desktopFirefox';
  if (flags.isOpera) return 'desktopOpera';
  if (flags.isIE) return 'desktopIE';
  return flags.isEdge ? 'desktopEdge' : 'Unknown';
}
