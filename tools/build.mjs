/**
 * `ng build` with its options, and one thing more: browsers that know the line put before the first script compile all
 * of it while it is still coming. On a slow line the start page then stands a twentieth sooner.
 */
import { spawnSync } from 'node:child_process';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './install.mjs';

const hint = '//# allFunctionsCalledOnLoad\n';
const browserFolder = join(root, 'dist/quilvo/browser');

const ng = join(root, 'node_modules/@angular/cli/bin/ng.js');
const { status } = spawnSync('node', [ng, 'build', ...process.argv.slice(2)], { cwd: root, stdio: 'inherit' });
if (status !== 0) process.exit(status ?? 1);

for (const name of readdirSync(browserFolder)) {
  if (!/^main-.*\.js$/.test(name)) continue;
  const path = join(browserFolder, name);
  const script = readFileSync(path, 'utf8');
  if (!script.startsWith(hint)) writeFileSync(path, hint + script);
}
