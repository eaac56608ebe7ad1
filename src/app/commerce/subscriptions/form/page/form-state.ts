import {
  initStateObj,
  initStateObjLoggedIn,
  initStateObjNonLoggedIn,
  paymentRequired,
  productsChosen,
  showTeacherDetails,
  teachersComplete,
  termsComplete,
  totalOf,
  trialOnly,
} from '#app/commerce/subscriptions/model/form-rules';
import {
  addressOf,
  orgIdOf,
  type SubscriptionForm,
  type SubscriptionFormState,
  type SubscriptionStage,
} from '#app/commerce/subscriptions/model/subscription-form';

/** What the address asks for when the form is opened. */
interface FormLink {
  type: string | null;
  mcode: string | null;
}

/** The answers of all steps. The form's total isn't among them, as it follows from the products. */
export interface FormSections extends Omit<SubscriptionForm, 'total'> {
  /** The address with which the form was last opened. */
  link?: FormLink;
  /** When a stored form was last changed, in Unix milliseconds. */
  at?: number;
  /** The total that the buyer saw when checking the summary. */
  readTotal?: number;
}

interface FormState extends SubscriptionFormState {
  /** True if a dialog must show the chosen products before the form goes on. */
  preSummaryDue?: boolean;
  /** True if nothing is missing, so that the order can be sent. */
  formComplete?: boolean;
}

export const emptyForm = (): FormSections => ({
  location: null,
  school: null,
  products: {},
  teachers: [],
  billing: {},
  newUser: {},
  summary: null,
  preSummary: null,
  comments: {},
  terms: {},
  payment: null,
  submission: false,
});

/**
 * Fits stored answers to the address with which the form is opened. If that is the same as before, they stay. A new
 * marketing code changes the prices, so the products must be confirmed again; somebody who now asks for a trial starts
 * without products.
 */
export function openedAt(link: FormLink, sections: FormSections): FormSections {
  const { mcode, type } = link;
  if (type === 'trial' && sections.link?.type !== type) {
    return { ...sections, link, mcode, products: {}, preSummary: null };
  }
  if (!mcode || mcode === sections.link?.mcode) return { ...sections, link };
  return { ...sections, link, mcode, products: { ...sections.products, productsConfirmed: false } };
}

/**
 * Works out what follows from the answers. A bill to the school's address follows when that changes, and after a change
 * of price the summary must be checked again.
 */
export function wholeForm(sections: FormSections): SubscriptionForm {
  const { location, school, products, billing, summary, readTotal } = sections;
  const total = totalOf(location, products.productSelection);
  return {
    ...sections,
    billing: billing.noAddress && school ? { ...billing, ...addressOf(school) } : billing,
    summary: summary && readTotal === total.total,
    total,
  };
}

/** Which steps to show: the completed ones and the first that isn't. */
export function processState(form: SubscriptionForm, signedIn: boolean): FormState {
  const { school, products } = form;
  const selection = products.productSelection;
  if (form.submission) {
    const end = { showComplete: true, showSummary: true, trialOnly: trialOnly(selection) };
    return { ...initStateObj(), ...end, currentStage: 'complete' };
  }

  const state: FormState = signedIn ? initStateObjLoggedIn() : initStateObjNonLoggedIn();
  const at = (currentStage: SubscriptionStage): FormState => ({ ...state, currentStage });
  if (!signedIn) {
    if (!form.location) return at('location');
    state.showLocation = false;
    if (!school) return { ...at('search'), showSchoolSearch: true };
    state.showSchoolDetails = true;
    state.showSchoolTitle = !!school.existingOrg;
    if (!school.completed) return at('schoolDetails');
  }

  state.allowedSubs = school?.existingOrg?.allowedSubs !== false && school?.allowedSubs !== false;
  state.trialOnly = trialOnly(selection);
  state.showProducts = true;
  if (!state.allowedSubs || !productsChosen(selection) || !products.productsConfirmed) return at('products');
  if (!form.preSummary && !state.trialOnly) return { ...state, preSummaryDue: true };

  state.showTeacherDetails = showTeacherDetails(selection, school, signedIn);
  if (state.showTeacherDetails && !teachersComplete(form.teachers, selection)) return at('teachers');

  if (state.trialOnly) {
    state.showNewUser = !signedIn && !!orgIdOf(school);
    if (state.showNewUser && !form.newUser.complete) return at('newUser');
    state.showTerms = true;
    if (!termsComplete(form.terms, true)) return at('terms');
    return { ...at('comments'), showComments: true, formComplete: true };
  }

  state.showPayment = true;
  if (!form.payment?.complete) return at('payment');
  state.showBilling = (form.total.total > 0 || !school?.id) && paymentRequired(selection);
  if (state.showBilling && !form.billing.completed) return at('billing');
  state.showTerms = true;
  if (!termsComplete(form.terms, false)) return at('terms');
  state.showSummary = true;
  if (!form.summary) return at('summary');
  state.showComments = true;
  return form.comments.complete ? { ...state, formComplete: true } : at('comments');
}

/** The form without the answers of steps that no longer show, because the buyer has changed an earlier answer. */
export const asShown = (form: SubscriptionForm, state: FormState): SubscriptionForm =>
  state.showComplete
    ? form
    : {
        ...form,
        ...(!state.showTeacherDetails && { teachers: [] }),
        ...(!state.showNewUser && { newUser: {} }),
        ...(!state.showPayment && { payment: null }),
        ...(!state.showBilling && { billing: {} }),
      };
