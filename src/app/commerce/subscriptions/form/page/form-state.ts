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

/** What the form's address asks for. */
interface FormLink {
  type: string | null;
  mcode: string | null;
}

/** What the steps write; the total follows from it. */
export interface FormSections extends Omit<SubscriptionForm, 'total'> {
  /** Where the form was last opened. */
  link?: FormLink;
  /** The total that stood in the summary when it was read over. */
  readTotal?: number;
}

interface FormState extends SubscriptionFormState {
  /** The selection is to be shown in its dialog before the form goes on. */
  preSummaryDue?: boolean;
  /** Nothing is missing. */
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
 * The same address leaves a stored form as it is. A new marketing code changes the prices, so the choice has to be
 * confirmed again; who has looked at the prices and now asks for a trial starts with the trials.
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
 * A bill that goes to the school follows a later change of the school's address. A price that has changed is to be
 * read anew.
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

/** The steps that show: those that are done, and the first one that isn't. */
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

/** The form without what was entered in steps that a later change of mind has taken off the page. */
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
