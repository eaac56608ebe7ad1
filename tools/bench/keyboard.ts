import type { Page } from '@playwright/test';
import { answerUntilTheEnd, openGarage } from './answering.ts';
import type { Figure } from './figure.ts';

/** A Garage game by keyboard, in a wide window. */
export async function measure(page: Page): Promise<Figure[]> {
  await openGarage(page);
  return answerUntilTheEnd(page);
}
