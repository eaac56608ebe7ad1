import type { Page } from '@playwright/test';

/** Something measured, beside what it may be at most. */
export interface Figure {
  readonly what: string;
  readonly value: number;
  readonly budget: number;
}

/** Slows the page's processor four times; `SLOWDOWN` asks for less on a machine that is busy with other things. */
export async function slowDown(page: Page): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: Number(process.env['SLOWDOWN'] ?? 4) });
}

/** The value that this share of the values stays below: 0.5 is the median. */
export const percentile = (values: readonly number[], share: number): number =>
  values.toSorted((one, other) => one - other)[Math.min(values.length - 1, Math.floor(values.length * share))];
