import type { Page } from '@playwright/test';
import { answerUntilTheEnd, openGarage } from './answering.ts';
import type { Figure } from './figure.ts';

export const device = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true };

/** A Garage game by touch, on a phone. */
export async function measure(page: Page): Promise<Figure[]> {
  await openGarage(page);
  return answerUntilTheEnd(page, { byTouch: true });
}
