/*
 * Holds rules of the subscription form as functions that work from their arguments and leave them
 * unchanged. Several read the product selection, whose entries give the total and tell whether
 * payment or lead teachers are needed. Others turn a country or an organisation into the form's
 * own records, or build the state in which the form opens.
 */
import { orgProductInfo, type ProductSlug } from '#app/core/session/account/org-products';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import type { ExistingOrgDetails } from '#app/commerce/subscriptions/api/purchase-records';
import { floatToFloat2dp } from '#app/commerce/subscriptions/model/rounding';
import type {
  MainTeacherRecord,
  ProductSelection,
  SubscriptionFormState,
  SubscriptionSchool,
  SubscriptionTotal,
  TermsRecord,
} from '#app/commerce/subscriptions/model/subscription-form';

type Selection = ProductSelection | null | undefined;
type Pricing = Pick<PurchaseCountry, 'currency' | 'currency_precision' | 'vat_percent'>;

const entriesOf = (selection: Selection) => Object.values(selection ?? {});

/** The sum without tax. Each price is rounded first, as on the screen, so that the sum agrees with the prices shown. */
const calculateTotal = (selection: ProductSelection, { currency_precision }: Pricing): number =>
  entriesOf(selection)
    .flatMap(({ subscriptions = [], boltOns = [] }) => [...subscriptions, ...boltOns])
    .reduce((sum, { cost }) => sum + floatToFloat2dp(cost, currency_precision), 0);

/**
 * Adds the country's tax to the sum of the rounded prices. One plan at 9.99 with 20 percent tax
 * gives a subTotal of 9.99, a vat of 1.998 and a total of 11.99.
 */
export function totalOf(location: Pricing | null | undefined, selection: Selection): SubscriptionTotal {
  // An empty selection object passes this check and gives zeros in the country's own currency
  // instead.
  if (!location || !selection) return { total: 0, vat: 0, subTotal: 0, currency: 'GBP' };
  const subTotal = calculateTotal(selection, location);
  const vat = (location.vat_percent / 100) * subTotal;
  // Only the total is rounded after the tax is added, so subTotal plus vat can differ from it by a
  // fraction.
  const total = floatToFloat2dp(subTotal + vat, location.currency_precision);
  return { total, vat, subTotal, currency: location.currency ?? 'GBP' };
}

/**
 * Relies on entries that leave out the plan list when no plan is chosen, because an empty array
 * would count as a plan.
 */
export const trialOnly = (selection: Selection): boolean =>
  entriesOf(selection).some(({ trial }) => trial) &&
  !entriesOf(selection).some(({ subscriptions, boltOns }) => subscriptions || boltOns?.length);

/**
 * An entry counts by its presence alone, even if it holds no plan, bolt-on or trial.
 */
export const productsChosen = (selection: Selection): boolean => entriesOf(selection).length > 0;

export const paymentRequired = (selection: Selection): boolean =>
  entriesOf(selection).some((entry) => entry.paymentRequired);

/** Whether to ask for lead teachers. A visitor isn't asked for those of an organisation that the service knows. */
export const showTeacherDetails = (
  selection: Selection,
  school: SubscriptionSchool | null,
  signedIn: boolean,
): boolean => (signedIn || !school?.existingOrg) && entriesOf(selection).some((entry) => entry.teacherRequired);

/**
 * The fixed order matters: teachersComplete compares this list, joined as text, with the teachers'
 * products. If both products need a teacher and only "qlvo" has one, "qlvo" differs from
 * "qlvo,cogwick" and the step stays open.
 */
export const productsNeedingTeacher = (selection: Selection): ProductSlug[] =>
  (['qlvo', 'cogwick'] as const).filter((slug) => selection?.[slug]?.teacherRequired);

/** Whether all lead teachers are given. Those entered for other products must be confirmed again. */
export const teachersComplete = (teachers: readonly MainTeacherRecord[], selection: Selection): boolean =>
  teachers.every(({ completed }) => completed) &&
  teachers.flatMap(({ productSlugs }) => productSlugs).join() === productsNeedingTeacher(selection).join();

/**
 * For a trial, the buyer must also have confirmed being a teacher.
 */
export const termsComplete = ({ complete, tcAgree, isTeacher }: TermsRecord, isTrial: boolean): boolean =>
  !!(complete && tcAgree && (isTeacher || !isTrial));

/**
 * The override must follow the spread, since totalOf reads the currency from this record.
 */
export const asLocation = (country: PurchaseCountry): PurchaseCountry => ({
  ...country,
  currency: country.best_currency,
});

/** Turns an organisation that a visitor has found into the form's school, with what it holds. */
export const asExistingSchool = (org: SubscriptionSchool, details: ExistingOrgDetails): SubscriptionSchool => ({
  ...org,
  existingOrg: {
    exists: true,
    authorised: false,
    ...details,
    id: Number(org.id),
    orgId: Number(org.id),
    products: orgProductInfo(details.subscriptions, details.upgrades).products,
  },
});

/**
 * Each call builds a new object, so a caller can change its state without affecting another's.
 */
export const initStateObj = (): SubscriptionFormState => ({
  showLocation: false,
  showSchoolSearch: false,
  showSchoolTitle: false,
  showSchoolDetails: false,
  showProducts: false,
  showTeacherDetails: false,
  showNewUser: false,
  showPayment: false,
  showBilling: false,
  showTerms: false,
  showSummary: false,
  showComments: false,
  showComplete: false,
  trialOnly: false,
  allowedSubs: true,
  currentStage: '',
});

export const initStateObjNonLoggedIn = (): SubscriptionFormState => ({ ...initStateObj(), showLocation: true });

export const initStateObjLoggedIn = (): SubscriptionFormState => ({
  ...initStateObj(),
  showProducts: true,
  showSchoolTitle: true,
});
