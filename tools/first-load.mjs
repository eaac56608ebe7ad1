/** Adds up what the signed-out start page loads before it shows, compressed as a web server sends it. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';
import { root } from './install.mjs';

const limit = 250_000;
const folder = join(root, 'dist/quilvo/browser');
const page = readFileSync(join(folder, 'index.html'), 'utf8');
const scripts = new Set([...page.matchAll(/(?:src|href)="([\w./-]+\.js)"/g)].map((match) => match[1]));

let total = 0;
for (const script of scripts) total += brotliCompressSync(readFileSync(join(folder, script))).length;
console.log(`First load: ${Math.round(total / 1000)} kB of script, compressed; at most ${limit / 1000} kB`);
if (total > limit) process.exit(1);
