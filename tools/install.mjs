import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = join(dirname(fileURLToPath(import.meta.url)), '..');

const lockedPackages = (path) => JSON.parse(readFileSync(join(root, path), 'utf8')).packages;

/** Whether `node_modules` holds exactly what the lock file names. Packages for other platforms may be missing. */
function isInstalled() {
  if (!existsSync(join(root, 'node_modules/.package-lock.json'))) return false;
  const wanted = lockedPackages('package-lock.json');
  const present = lockedPackages('node_modules/.package-lock.json');
  return Object.entries(wanted).every(
    ([path, { version, optional }]) =>
      path === '' || (present[path] ? present[path].version === version : optional === true),
  );
}

/**
 * Installs what is missing, then goes on with the Node.js that the project brings:
 * npm scripts of a fresh clone start with whatever Node.js the machine has.
 */
export function ensureInstalled() {
  if (!isInstalled()) {
    console.log('Installing what is missing. This takes a minute or two.');
    const { status } = spawnSync('npm', ['ci', '--no-fund', '--no-audit', '--loglevel=error'], {
      cwd: root,
      stdio: 'inherit',
      shell: process.platform === 'win32',
    });
    if (status !== 0) {
      console.error('The installation failed: see above. Is the network reachable?');
      process.exit(1);
    }
  }
  const bin = join(root, 'node_modules/.bin');
  const own = execFileSync(join(bin, 'node'), ['-p', 'process.version'], { encoding: 'utf8' }).trim();
  process.env.PATH = bin + (process.platform === 'win32' ? ';' : ':') + process.env.PATH;
  if (own === process.version) return;
  const { status, signal } = spawnSync(join(bin, 'node'), process.argv.slice(1), {
    stdio: 'inherit',
    env: process.env,
  });
  process.exit(status ?? (signal ? 1 : 0));
}
