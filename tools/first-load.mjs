/**
 * Adds up what the build makes a browser fetch, compressed as a web server sends it: the script of the signed-out start
 * page, and for each further part of the client its own code and all that comes on top when it is opened from there.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';
import { root } from './install.mjs';

const limit = 250_000;
/**
 * Bytes for a part's own code. The controls of the library are not counted: all parts share them, and a browser fetches
 * them once.
 */
const partLimit = 100_000;
/**
 * Parts on a pupil's way from the sign-in to a game. For them the controls count too, but each may be larger by what the
 * first load stays below its limit.
 */
const pupilsWay = /^src\/app\/(auth|play|game)\//;
/** Parts that are opened from others, with those: what these have fetched is there already. */
const openedFrom = [
  // The sign-in page is fetched as soon as the start page is shown.
  ['src/app/auth/details-request/', 'src/app/auth/login/login.component'],
  ['src/app/stats/certificates/', 'src/app/stats/user/user-stats.component'],
  ['src/app/stats/user/game-log/', 'src/app/stats/user/user-stats.component'],
  ['src/app/events/groups/viru-admin-groups', 'src/app/events/hosting/viru-admin.component'],
  ['src/app/events/hosting/viru-edit-dialog', 'src/app/events/hosting/viru-admin.component'],
  ['src/app/game/engine/saving/', 'src/app/play/hub/play2.page'],
  ['src/app/play/modes/', 'src/app/play/hub/', 'src/app/game/engine/play.service'],
  ['src/app/play/hub/info/', 'src/app/play/hub/play2.page', 'src/app/game/engine/play.service'],
  [
    'src/app/play/hub/preview/',
    'src/app/play/hub/play2.page',
    'src/app/play/hub/info/',
    'src/app/game/engine/play.service',
  ],
];
/**
 * Code that is loaded behind the screen, or is heavy by its nature: reports, grids, charts, writers of documents, and
 * pages that show them all.
 */
const exempt = /reporting-client|showcase|chart|grid|jspdf|pptxgen/;
const firstPage = 'src/main.ts';

const folder = join(root, 'dist/quilvo');
const { outputs } = JSON.parse(readFileSync(join(folder, 'browser-stats.json'), 'utf8'));

const sizes = new Map();
function sizeOf(file) {
  const path = join(folder, 'browser', file);
  if (!sizes.has(file)) sizes.set(file, existsSync(path) ? brotliCompressSync(readFileSync(path)).length : 0);
  return sizes.get(file);
}
const sum = (files, size = sizeOf) =>
  [...files].reduce((total, file) => total + (file.endsWith('.js') ? size(file) : 0), 0);

/** How many of a file's bytes come from this project's own sources. */
function ownSizeOf(file) {
  const inputs = Object.entries(outputs[file]?.inputs ?? {});
  const bytes = (some) => some.reduce((total, [, { bytesInOutput }]) => total + bytesInOutput, 0);
  return (sizeOf(file) * bytes(inputs.filter(([path]) => path.startsWith('src/')))) / (bytes(inputs) || 1);
}

/** A file together with all files that it needs to run. */
function withImports(file, found = new Set()) {
  if (found.has(file)) return found;
  found.add(file);
  for (const { kind, path } of outputs[file]?.imports ?? []) if (kind === 'import-statement') withImports(path, found);
  return found;
}

const entries = Object.entries(outputs).filter(([file, { entryPoint }]) => file.endsWith('.js') && entryPoint);
const entry = entries.find(([, { entryPoint }]) => entryPoint.endsWith(firstPage));
if (!entry) throw new Error(`${firstPage} is no part of its own any more: name what the start page loads instead`);
const first = withImports(entry[0]);

const kB = (bytes) => `${Math.round(bytes / 1000)} kB`;
const total = sum(first);
console.log(`First load: ${kB(total)} of script, compressed; at most ${kB(limit)}`);

function fetchedBefore(part) {
  const found = new Set(first);
  const from = openedFrom.find(([folder]) => part.startsWith(folder))?.slice(1) ?? [];
  for (const [file, { entryPoint }] of entries)
    if (from.some((start) => entryPoint.startsWith(start))) withImports(file, found);
  return found;
}

const parts = entries
  .filter(([, { entryPoint }]) => entryPoint.startsWith('src/') && !exempt.test(entryPoint))
  .map(([file, { entryPoint }]) => {
    const before = fetchedBefore(entryPoint);
    const files = [...withImports(file)].filter((one) => !before.has(one));
    const [own, whole] = [sum(files, ownSizeOf), sum(files)];
    return { entryPoint, own, whole, counted: pupilsWay.test(entryPoint) ? whole - (limit - total) : own };
  })
  .sort((a, b) => b.counted - a.counted);
const heavy = parts.filter(({ counted }) => counted > partLimit);
for (const { entryPoint, own, whole } of heavy.length ? heavy : parts.slice(0, 5)) {
  console.log(`  ${kB(own)} of its own, ${kB(whole)} with the controls: ${entryPoint}`);
}
if (heavy.length) console.log(`These load more than ${kB(partLimit)} when they are opened`);
if (total > limit || heavy.length) process.exitCode = 1;
