/**
 * Adds up what the build makes a browser fetch, compressed as a web server sends it: the script of the signed-out start
 * page, and for each further part of the client what comes on top when it is opened from there.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';
import { root } from './install.mjs';

const limit = 250_000;
const partLimit = 100_000;
/** Parts that are opened from others: what those have fetched is there. */
const openedFrom = [
  // the sign-in page is fetched as soon as the start page stands
  ['src/app/auth/details-request/', 'src/app/auth/login/login.component'],
  ['src/app/play/modes/', 'src/app/play/hub/', 'src/app/game/engine/play.service'],
  ['src/app/play/hub/info/', 'src/app/play/hub/play2.page', 'src/app/game/engine/play.service'],
];
/** Loaded behind the screen, or heavy by what they are: reports, grids, charts, writers of documents and what shows them all. */
const exempt = /reporting-client|showcase|chart|grid|jspdf|pptxgen/;
const firstPage = ['src/main.ts'];

const folder = join(root, 'dist/quilvo');
const { outputs } = JSON.parse(readFileSync(join(folder, 'browser-stats.json'), 'utf8'));

const sizes = new Map();
function sizeOf(file) {
  const path = join(folder, 'browser', file);
  if (!sizes.has(file)) sizes.set(file, existsSync(path) ? brotliCompressSync(readFileSync(path)).length : 0);
  return sizes.get(file);
}
const sum = (files) => [...files].reduce((total, file) => total + (file.endsWith('.js') ? sizeOf(file) : 0), 0);

/** The file with everything that it can't run without. */
function withImports(file, found = new Set()) {
  if (found.has(file)) return found;
  found.add(file);
  for (const { kind, path } of outputs[file]?.imports ?? []) if (kind === 'import-statement') withImports(path, found);
  return found;
}

const entries = Object.entries(outputs).filter(([file, { entryPoint }]) => file.endsWith('.js') && entryPoint);
const first = new Set();
for (const part of firstPage) {
  const entry = entries.find(([, { entryPoint }]) => entryPoint.endsWith(part));
  if (!entry) throw new Error(`${part} is no part of its own any more: name what the start page loads instead`);
  withImports(entry[0], first);
}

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
    return { entryPoint, size: sum([...withImports(file)].filter((one) => !before.has(one))) };
  })
  .sort((a, b) => b.size - a.size);
const heavy = parts.filter(({ size }) => size > partLimit);
for (const { entryPoint, size } of heavy.length ? heavy : parts.slice(0, 3)) console.log(`  ${kB(size)} ${entryPoint}`);
if (heavy.length) console.log(`These load more than ${kB(partLimit)} when they are opened`);
if (total > limit || heavy.length) process.exitCode = 1;
