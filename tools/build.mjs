/**
 * `ng build` with its options, and five things more:
 * - Objects are copied by `{ ...one }` itself, which is quicker than what the builder makes of it.
 * - Styles are lowered to the browsers of `.browserslistrc`, as the builder does with scripts: the libraries' and the
 *   components' too, which are inside the scripts.
 * - Browsers that know the line put before the first script compile all of it while it is still coming. On a slow line
 *   the start page then stands a twentieth sooner.
 * - The English texts are named by their content, so that no old copy meets a new client.
 * - The policy that a web host can send with the pages is written beside them.
 */
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { root } from './install.mjs';
import { lowerStyles } from './older-engines/lower-styles.mjs';
import { changeStyles } from './older-engines/styles-in-scripts.mjs';
import { policyOf } from './policy.mjs';

const hint = '//# allFunctionsCalledOnLoad\n';
const folder = join(root, 'dist/quilvo');
const browserFolder = join(folder, 'browser');

const ng = join(root, 'node_modules/@angular/cli/bin/ng.js');
const nativeSpread = pathToFileURL(join(root, 'tools/older-engines/native-spread.mjs')).href;
const command = ['--import', nativeSpread, ng, 'build', ...process.argv.slice(2)];
const { status } = spawnSync('node', command, { cwd: root, stdio: 'inherit' });
if (status !== 0) process.exit(status ?? 1);

/**
 * Files that decide how this script changes the built ones. Names of built files get a mark made from these, so that
 * another content has another name.
 */
const ownFiles = [
  'tools/build.mjs',
  'tools/older-engines/lower-styles.mjs',
  'tools/older-engines/styles-in-scripts.mjs',
  '.browserslistrc',
  'package-lock.json',
];
const mark = createHash('sha256');
for (const file of ownFiles) mark.update(readFileSync(join(root, file)));
const suffix = mark.digest('hex').slice(0, 4);
const named = (text) =>
  text.replace(/\b((?:chunk|main|polyfills|styles|worker)-[\w-]{8})(?=\.(?:js|css)\b)/g, `$1${suffix}`);

const texts = 'assets/i18n/en.json';
const textsMark = createHash('sha256')
  .update(readFileSync(join(browserFolder, texts)))
  .digest('hex')
  .slice(0, 8);
const textsNamed = texts.replace('en.', `en-${textsMark}.`);
renameSync(join(browserFolder, texts), join(browserFolder, textsNamed));

function finished(name, content) {
  if (name.endsWith('.css')) return lowerStyles(content);
  if (name === 'index.html')
    return content.replace(texts, textsNamed).replace(/(?<=<style>)[^]*?(?=<\/style>)/g, lowerStyles);
  if (name.endsWith('.js')) return (name.startsWith('main-') ? hint : '') + changeStyles(content, lowerStyles);
  return content;
}

const stats = join(folder, 'browser-stats.json');
if (existsSync(stats)) writeFileSync(stats, named(readFileSync(stats, 'utf8')));
for (const name of readdirSync(browserFolder)) {
  if (!/\.(js|css|html)$/.test(name)) continue;
  const path = join(browserFolder, name);
  writeFileSync(path, named(finished(name, readFileSync(path, 'utf8'))));
  renameSync(path, join(browserFolder, named(name)));
}

const isDeployment = process.argv.some((option) => /\bdeployment\b/.test(option));
const settings = `../src/environments/environment${isDeployment ? '.deployment' : ''}.ts`;
const { environment } = await import(settings);
const startPage = readFileSync(join(browserFolder, 'index.html'), 'utf8');
writeFileSync(join(browserFolder, '../content-security-policy.txt'), policyOf(startPage, environment));
