/*
 * Runs the form's pure functions on plain objects, with no component or storage. A complete
 * purchase serves as the base, and each case overrides a few of its sections. The result goes
 * through wholeForm, which adds the total, then processState, which finds the step that waits, and
 * for the order also asShown, which drops the answers of hidden steps. Stored forms are tested
 * apart, through openedAt.
 */
import type { PlanOffer } from '#app/commerce/subscriptions/api/catalogue';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import type { MainTeacherRecord, ProductSelection } from '#app/commerce/subscriptions/model/subscription-form';
import { asShown, emptyForm, type FormSections, openedAt, processState, wholeForm } from './form-state';

/**
 * The cost is before tax: plan(100) at the 20 percent of `filled` totals 120, which its readTotal
 * must equal for the summary to count as read.
 */
const plan = (cost: number) => ({
  name: 'Quilvo',
  subscriptions: [{ id: 1, cost } as PlanOffer],
  paymentRequired: true,
  teacherRequired: true,
});
const trial = { name: 'Cogwick', trial: { enabled: true, desc: '' }, teacherRequired: true };
/**
 * Confirmed as well as chosen, since processState otherwise stops at the products and reaches no
 * later step.
 */
const chosen = (productSelection: ProductSelection) => ({ products: { productSelection, productsConfirmed: true } });
const leading = (...productSlugs: string[]) => ({ teachers: [{ productSlugs, completed: true } as MainTeacherRecord] });
/**
 * Completed, because a visitor's school without that stops at schoolDetails. The outer id is what
 * lets a total of 0 skip the billing step.
 */
const existing = { id: 7, completed: true, existingOrg: { id: 7, orgId: 7 } };

/** A new school's purchase with nothing missing. */
const filled: FormSections = {
  ...emptyForm(),
  ...chosen({ qlvo: plan(100) }),
  ...leading('qlvo'),
  location: { currency: 'GBP', currency_precision: 2, vat_percent: 20 } as PurchaseCountry,
  school: { name: 'Fern', town: 'Ely', completed: true },
  preSummary: true,
  payment: { type: 'invoice', complete: true },
  billing: { email: 'office@fern.example', town: 'Ealy', noAddress: true, completed: true },
  terms: { tcAgree: true, complete: true },
  summary: true,
  readTotal: 120,
  comments: { complete: true },
};
/**
 * With preSummary null, a purchase would wait for the dialog; a trial passes that check.
 */
const tried = { ...chosen({ cogwick: trial }), ...leading('cogwick'), preSummary: null };
const adult = { terms: { isTeacher: true, tcAgree: true, complete: true } };

// Overrides are shallow: a section named in a row replaces the whole section, so `billing: {}`
// also loses noAddress. An empty stage means that no step waits.
describe("the stages of a school's form", () => {
  it.each<[string, Partial<FormSections>, string, boolean?]>([
    ['nothing missing', {}, ''],
    ['no country', { location: null }, 'location'],
    ['no school', { school: null }, 'search'],
    ['an edited school', { school: { name: 'Fern' } }, 'schoolDetails'],
    ['a signed-in school is not asked for its details', { school: { id: 7 } }, '', true],
    ['a school that is not sold to', { school: { ...existing, allowedSubs: false } }, 'products'],
    ['an unconfirmed choice', { products: { productSelection: { qlvo: plan(1) } } }, 'products'],
    ['a second product without its teacher', chosen({ qlvo: plan(1), cogwick: trial }), 'teachers'],
    ['a visitor names no teachers for an existing school', { school: existing, teachers: [] }, ''],
    ['its own people do', { school: existing, teachers: [] }, 'teachers', true],
    ['no way to pay', { payment: { type: 'invoice' } }, 'payment'],
    ['a new school names a contact even for nothing', { ...chosen({ qlvo: plan(0) }), billing: {} }, 'billing'],
    ['an existing one does not', { ...chosen({ qlvo: plan(0) }), billing: {}, school: existing, readTotal: 0 }, ''],
    ['a summary not read', { summary: null }, 'summary'],
    ['a price that has changed since', { readTotal: 119 }, 'summary'],
    ['a trial wants the word of an adult', tried, 'terms'],
    ['a trial has no payment', { ...tried, ...adult, payment: null, summary: null }, 'comments'],
    ["a stranger's trial for an existing school", { ...tried, ...adult, school: existing }, 'newUser'],
    ['a placed order', { submission: true, school: null }, 'complete'],
  ])('%s', (_, change, stage, signedIn = false) => {
    // The stage alone isn't enough: a due dialog also returns without naming a step, and only
    // formComplete tells it from a finished form.
    const state = processState(wholeForm({ ...filled, ...change }), signedIn);
    // A trial can be sent while it shows its last step, as its comments may stay empty.
    expect([state.currentStage, !!state.formComplete]).toEqual([stage, stage === '' || stage === 'comments']);
  });

  it.each([
    ['a reload keeps the length that was chosen', 'purchase', 'SPRING', 'PRORATA', true],
    ['so does the way back from a checkout', 'purchase', null, 'PRORATA', true],
    ['another code has its prices confirmed', 'purchase', 'AUTUMN', 'AUTUMN', false],
    ['a trial takes over nothing that costs', 'trial', null, null, undefined],
  ])('opens a stored form: %s', (_, type, mcode, inForce, confirmed) => {
    // The code in force differs from the one in the link, so the rows show that openedAt compares
    // with the link: SPRING again keeps PRORATA, while AUTUMN replaces it.
    const stored = { ...filled, mcode: 'PRORATA', link: { type: 'purchase', mcode: 'SPRING' } };
    const opened = openedAt({ type, mcode }, stored);
    expect([opened.mcode, opened.products.productsConfirmed]).toEqual([inForce, confirmed]);
  });

  // The billing town starts as Ealy and the school's is Ely; noAddress makes wholeForm copy the
  // school's. For a trial, processState returns before it sets showPayment or showBilling, so both
  // answers are emptied.
  it('orders only what the page shows', () => {
    const ordered = (change: Partial<FormSections>) => {
      const form = wholeForm({ ...filled, ...change });
      return asShown(form, processState(form, false));
    };
    expect(ordered({}).billing.town).toBe('Ely');
    const { payment, billing } = ordered({ ...tried, ...adult });
    expect([payment, billing]).toEqual([null, {}]);
  });
});
