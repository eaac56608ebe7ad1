import { execFileSync } from 'node:child_process';
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** Names of the browser. The one without a window comes first, since it opens a page at a fraction of the cost. */
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
  'chrome.exe',
  'msedge.exe',
];
const usualPlaces = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
];

const isProgram = (path) => {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
};

/** Finds the browser for the journeys: in the setting CHROMIUM, in PATH, or where it usually lies. */
function findChromium() {
  const setting = process.env.CHROMIUM;
  if (setting) return isProgram(setting) ? setting : undefined;
  const onPath = (process.env.PATH ?? '').split(delimiter).flatMap((folder) => names.map((name) => join(folder, name)));
  return [...onPath, ...usualPlaces].find(isProgram);
}

/** Finds Chromium; as root on Debian it installs it through the package manager. */
export function ensureChromium() {
  const found = findChromium();
  if (found) return found;
  if (!process.env.CHROMIUM && existsSync('/etc/debian_version') && process.getuid?.() === 0) {
    console.log('Installing Chromium for the journeys.');
    const options = {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    };
    try {
      execFileSync('apt-get', ['update', '-qq'], options);
      execFileSync('apt-get', ['install', '-y', '-qq', 'chromium', 'chromium-headless-shell'], options);
    } catch {
      // If this fails, the message below says what to do.
    }
    const installed = findChromium();
    if (installed) return installed;
  }
  console.error(
    'The journeys need Chromium or Chrome. Install it (on Debian: sudo apt-get install chromium), or say where it is: CHROMIUM=/path/to/chromium npm test',
  );
  process.exit(1);
}
