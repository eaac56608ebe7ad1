/**
 * Measures what people wait for, on the production build with the processor slowed four times. Each file of
 * `tools/bench/` that exports `measure` is one part.
 *   npm run bench                   builds the client first
 *   npm run bench -- built          takes the build that is there
 *   npm run bench -- built touch    the parts named alone
 */
import { execFileSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page } from '@playwright/test';
import { type Host, startHost } from '../e2e/host.ts';
import { type Figure, watchPaints } from './bench/figure.ts';
import { ensureChromium } from './chromium.mjs';

interface Part {
  /** Measures one part, with a new browser and a new demo world. */
  measure?(page: Page, host: Host): Promise<Figure[]>;
  /** How long the part takes, if that is more than a minute. It is printed at the start. */
  readonly takes?: string;
  readonly device?: BrowserContextOptions;
  readonly browserFlags?: string[];
}

if (!process.argv.includes('built')) execFileSync('npm', ['run', 'build'], { stdio: 'inherit' });

const all = readdirSync(join(import.meta.dirname, 'bench')).map((file) => file.replace(/\.ts$/, ''));
const named = all.filter((name) => process.argv.includes(name));
const host = await startHost(Number(process.env['PORT'] ?? process.env['JOURNEYS_PORT'] ?? 4480));
let allGood = true;

for (const name of named.length ? named : all) {
  const part = (await import(`./bench/${name}.ts`)) as Part;
  if (!part.measure) continue;
  console.log(part.takes ? `${name} (takes ${part.takes})` : name);
  await fetch(`${host.service}/control/reset`, { method: 'POST' });
  const browser = await chromium.launch({ executablePath: ensureChromium(), args: part.browserFlags ?? [] });
  const device = { viewport: { width: 1280, height: 800 }, ...part.device };
  try {
    const page = await (await browser.newContext({ ...device, baseURL: host.address })).newPage();
    await watchPaints(page);
    for (const { what, value, budget } of await part.measure(page, host)) {
      console.log(`  ${value <= budget ? 'ok  ' : 'OVER'} ${what}: ${Math.round(value * 10) / 10} (budget ${budget})`);
      allGood &&= value <= budget;
    }
  } catch (failure) {
    // A part that fails doesn't keep the others from being measured.
    console.log('  FAILED', failure);
    allGood = false;
  } finally {
    await browser.close();
  }
}
host.close();
process.exit(allGood ? 0 : 1);
