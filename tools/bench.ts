/**
 * Measures what people wait for, on the production build. Each file of `tools/bench/` that exports `measure` is one
 * part. It slows the processor four times by itself; only memory and the two kinds of certificates are measured without.
 *   npm run bench                   builds the client first
 *   npm run bench -- built          takes the build that is there
 *   npm run bench -- built touch    the parts named alone
 * Budgets hold for a quiet machine. Where one is exceeded while the machine itself stood still, the part is measured
 * again.
 */
import { execFileSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page } from '@playwright/test';
import { type Host, startHost } from '../e2e/host.ts';
import { type Figure, watchPaints } from './bench/figure.ts';
import { longestPause, watchMachine } from './bench/machine.ts';
import { ensureChromium } from './chromium.mjs';

/** A pause of the machine that is long enough to push a frame or a key press over its budget. */
const disturbingPauseMs = 20;
const mostTries = 3;

interface Part {
  measure?(page: Page, host: Host): Promise<Figure[]>;
  /** How long the part takes, if that is more than two minutes. It is printed at the start. */
  readonly takes?: string;
  readonly device?: BrowserContextOptions;
  readonly browserFlags?: string[];
}

if (!process.argv.includes('built')) execFileSync('npm', ['run', 'build'], { stdio: 'inherit' });

const all = readdirSync(join(import.meta.dirname, 'bench')).map((file) => file.replace(/\.ts$/, ''));
const named = all.filter((name) => process.argv.includes(name));
const host = await startHost(Number(process.env['PORT'] ?? process.env['JOURNEYS_PORT'] ?? 4480));
let allGood = true;

/** Measures one part, with a new browser and a new demo world. */
async function figuresOf(part: Part): Promise<Figure[]> {
  await fetch(`${host.service}/control/reset`, { method: 'POST' });
  const browser = await chromium.launch({ executablePath: ensureChromium(), args: part.browserFlags ?? [] });
  const device = { viewport: { width: 1280, height: 800 }, ...part.device };
  try {
    const page = await (await browser.newContext({ ...device, baseURL: host.address })).newPage();
    await watchPaints(page);
    watchMachine();
    return await part.measure!(page, host);
  } finally {
    await browser.close();
  }
}

const holds = ({ value, budget }: Figure) => value <= budget;

for (const name of named.length ? named : all) {
  const part = (await import(`./bench/${name}.ts`)) as Part;
  if (!part.measure) continue;
  console.log(part.takes ? `${name} (takes ${part.takes})` : name);
  try {
    for (let tries = 1; ; tries++) {
      const figures = await figuresOf(part);
      for (const figure of figures) {
        const { what, value, budget } = figure;
        console.log(`  ${holds(figure) ? 'ok  ' : 'OVER'} ${what}: ${Math.round(value * 10) / 10} (budget ${budget})`);
      }
      const isGood = figures.every(holds);
      const pause = longestPause();
      if (isGood || pause < disturbingPauseMs || tries === mostTries) {
        allGood &&= isGood;
        break;
      }
      console.log(`  The machine itself stood still for up to ${pause} ms meanwhile. Measured again:`);
    }
  } catch (failure) {
    // A part that fails doesn't keep the others from being measured.
    console.log('  FAILED', failure);
    allGood = false;
  }
}
host.close();
process.exit(allGood ? 0 : 1);
