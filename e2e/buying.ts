import type { Locator, Page } from '@playwright/test';
import { press } from './pressing.ts';
import { expect } from './stage.ts';

export { press };

/** Cards that the local service's checkouts know: one pays, one is refused, one asks the buyer's bank first. */
export const cards = {
  good: '4242 4242 4242 4242',
  declined: '4000 0000 0000 0002',
  askingBank: '4000 0000 0000 3220',
};

/** The card in the purchase form that has this heading. */
export const step = (page: Page, name: string): Locator =>
  page.locator('qlv-subscription-part').filter({ has: page.getByRole('heading', { name, exact: true, level: 2 }) });

/** Goes on from the card that has this heading. */
export const goOn = (page: Page, name: string): Promise<void> => press(step(page, name), 'Continue');

/** Presses a button of the open dialog, and waits until the dialog is gone. */
export async function answer(page: Page, button: string): Promise<void> {
  await press(page.getByRole('dialog'), button);
  await expect(page.getByRole('dialog')).toBeHidden();
}

/** Says that the buyer is on the staff, and fills in the details of a school that is in no directory. */
export async function describeSchool(page: Page): Promise<void> {
  await press(page, 'Yes, I am');
  await page.getByRole('combobox', { name: 'Search for school' }).fill('Zinnia Road School');
  await page.getByRole('option', { name: /Zinnia Road School/ }).click();
  await page.getByLabel('Address Line 1').fill('1 Zinnia Road');
  await page.getByLabel('Town').fill('Ely');
  await page.getByLabel('Postcode').fill('CB7 4ZZ');
  await page.getByRole('combobox', { name: 'Type of School' }).click();
  await page.getByRole('option', { name: 'All-through' }).click();
}

/** Fills in a person's details in the card that has this heading. */
export async function namePerson(page: Page, card: string, email: string): Promise<void> {
  const fields = step(page, card);
  await fields.getByLabel('Title').fill('Ms');
  await fields.getByLabel('First Name').fill('Ann');
  await fields.getByLabel('Last Name').fill('Reed');
  await fields.getByLabel('Work email address').fill(email);
  await page.keyboard.press('Enter');
  await answer(page, 'Yes - correct');
}

/**
 * Confirms the chosen products.
 * @returns the total that is shown for them
 */
export async function confirmProducts(page: Page): Promise<string> {
  await goOn(page, 'Choose Products');
  const total = await page
    .getByRole('dialog')
    .getByRole('row', { name: /^Total:/ })
    .getByRole('cell')
    .innerText();
  await answer(page, 'Continue');
  return total;
}

export async function agreeAndReadOver(page: Page, total: string): Promise<void> {
  await page.getByLabel('I agree to the following terms').check();
  await goOn(page, 'T&C Agreement');
  await goOn(page, 'Address Summary');
  await expect(step(page, 'Summary').getByRole('row', { name: /^Total:/ })).toContainText(total);
  await goOn(page, 'Summary');
}

/** Has a new family buy three seats by card. It calls the service directly, as the steps on the screen would. */
export async function buyFamilySeats(page: Page, service: string, accountDetails: object): Promise<void> {
  const order = {
    orgType: 'family',
    service: 'qlvo',
    countryCode: 'GB',
    seatCount: 3,
    intent: 'signup',
    expectedTotal: 9,
    billingAddress: { addressLine1: '1 Quay', town: 'Tryford', postcode: 'TR1 1AA', country: 'United Kingdom' },
    accountDetails,
  };
  const reply = await page.request.post(`${service}/user/seat-purchase/create-payment`, { data: order });
  const [, secret] = (await reply.json()).stripeClientSecret.split('_secret_');
  const card = { number: cards.good };
  const paid = await page.request.post(`${service}/account/checkout/${secret}/card`, { data: card });
  expect(paid.ok()).toBe(true);
}

export async function mailsAbout(page: Page, service: string, subject: string): Promise<string[]> {
  const mailbox = await (await page.request.get(`${service}/mailbox`)).text();
  return mailbox.split('<article>').filter((mail) => mail.startsWith(`<h2>${subject}`));
}
