/*
 * Runs the project's checks as child processes, adds up what passed and failed, and ends with code
 * 1 if anything failed. The checks of texts and styles go first, as they also write files that the
 * build needs. The build with its follow-up checks then runs beside the static checks; unit tests
 * come next, and browser journeys last. A failing check resolves to false instead of rejecting, so
 * later ones still run.
 */
import { spawn } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { ensureInstalled, root } from './install.mjs';

ensureInstalled();
const { ensureChromium } = await import('./chromium.mjs');
// `run` hands this environment on to its children, so it must be set before the first of them
// starts.
process.env.CHROMIUM = ensureChromium();

const results = join(root, 'test-results');
// A report left from an earlier run would otherwise be counted when a test runner ends before
// writing its own.
rmSync(results, { recursive: true, force: true });
mkdirSync(results);

let passed = 0;
let failed = 0;

/** Runs one check; its output shows only when it fails. */
function run(title, command, args, { count } = {}) {
  const began = Date.now();
  return new Promise((resolve) => {
    const child = spawn(command, args, {
      cwd: root,
      env: { ...process.env, FORCE_COLOR: '0' },
    });
    let output = '';
    child.stdout.on('data', (chunk) => (output += chunk));
    child.stderr.on('data', (chunk) => (output += chunk));
    // A command that can't be started prints nothing itself, so its error message stands in as
    // output. Bare names such as `eslint` are found through PATH, which npm scripts extend by
    // node_modules/.bin.
    child.on('error', (error) => (output += error.message));
    child.on('close', (code) => {
      const counted = count?.();
      const good = code === 0;
      passed += counted?.passed ?? (good ? 1 : 0);
      // With a report of 120 passed and 2 failed, those numbers are added. If the report names no
      // failure but the exit code isn't 0, one failure is still counted. Without a report, the
      // check counts as one.
      failed += Math.max(counted?.failed ?? 0, good ? 0 : 1);
      if (!good) console.log(`\n${output.trim()}\n`);
      console.log(`${good ? 'ok    ' : 'FAILED'} ${title} (${Math.round((Date.now() - began) / 1000)} s)`);
      resolve(good);
    });
  });
}

const readResults = (file) => JSON.parse(readFileSync(join(results, file), 'utf8'));
const unitCount = () => {
  try {
    const { numPassedTests, numFailedTests } = readResults('unit.json');
    return { passed: numPassedTests, failed: numFailedTests };
  } catch {
    return undefined;
  }
};
const journeyCount = () => {
  try {
    const { expected, flaky, unexpected } = readResults('journeys.json').stats;
    // Flaky journeys count as passed here; `shakyJourneys` names them at the end.
    return { passed: expected + flaky, failed: unexpected };
  } catch {
    return undefined;
  }
};

/** The journeys that passed only at their second try. */
function shakyJourneys() {
  // Suites can hold further suites, so specs are collected at every depth.
  const within = ({ specs = [], suites = [] }) => [...specs, ...suites.flatMap(within)];
  return within(readResults('journeys.json'))
    .filter(({ tests }) => tests.some(({ status }) => status === 'flaky'))
    .map(({ file, title }) => `${file}: ${title}`);
}

const ng = 'node_modules/@angular/cli/bin/ng.js';
await run('texts', 'node', ['tools/texts.mjs', 'check']);
await run('themes and symbols', 'node', ['tools/styles.mjs', 'check']);
/**
 * `build` is true only if the build, the size check and the check for older browsers all succeed;
 * the first failure skips the rest of that chain. The static checks run one after another whatever
 * their results.
 */
const [build] = await Promise.all([
  run('production build', 'node', ['tools/build.mjs', '--stats-json']).then(
    async (good) =>
      good &&
      (await run('size of the first load', 'node', ['tools/first-load.mjs'])) &&
      run('older browsers', 'eslint', ['--config', 'tools/older-engines/readable.config.js', 'dist/quilvo/browser']),
  ),
  run('lint', 'eslint', ['.', '--quiet', '--cache', '--cache-location', 'node_modules/.cache/eslint/'])
    .then(() => run('format', 'prettier', ['--check', '--log-level', 'warn', '.']))
    .then(() => run('import rules', 'depcruise', ['src', 'local-service', '--output-type', 'err-long']))
    .then(() => run('types of tools and local service', 'tsc', ['-p', 'tsconfig.node.json'])),
]);
await run(
  'unit tests',
  'node',
  [ng, 'test', '--watch=false', '--reporters=default', '--reporters=json', '--output-file=test-results/unit.json'],
  { count: unitCount },
);
if (build) await run('journeys in the browser', 'playwright', ['test'], { count: journeyCount });
else console.log('The journeys were left out: there is no build to walk through.');
// Without a journeys report the count is undefined, and reading the names would throw.
if (journeyCount()) for (const name of shakyJourneys()) console.log(`Passed only at the second try: ${name}`);

console.log(`\n${passed} passed, ${failed} failed`);
process.exit(failed === 0 ? 0 : 1);
