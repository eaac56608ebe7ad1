import type { Dayjs } from '#app/core/display/date-factory';
import type { ProductSlug } from '#app/core/session/account/org-products';
import type { BoltOnOffer, PlanOffer, TrialOffer } from '#app/commerce/subscriptions/api/catalogue';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import type {
  DiscountCodeInfo,
  ExistingOrgDetails,
  OrgHoldings,
} from '#app/commerce/subscriptions/api/purchase-records';

export interface Person {
  salutation: string;
  firstName: string;
  lastName: string;
  email: string;
}

export interface PostalAddress {
  address1?: string;
  address2?: string;
  town?: string;
  region?: string;
  postcode?: string;
  country?: string;
  phone_number?: string;
}

export interface SubscriptionSchool extends PostalAddress, Partial<OrgHoldings> {
  id?: number;
  name?: string;
  typeOfSchool?: number;
  /** Its reference in the country's directory of schools. */
  urn?: string | number;
  vat_number?: string;
  /** An existing organisation's number was typed into the form, and so can be corrected there. */
  vatTyped?: boolean;
  subCountry?: string;
  allowedSubs?: boolean;
  existingOrg?: Partial<ExistingOrgDetails> & { id?: number; orgId?: number; exists?: boolean; authorised?: boolean };
  completed?: boolean;
  /** Read back from the device, where dates have become texts. */
  fromStorage?: boolean;
}

/** What is chosen of one product. */
export interface ProductSelectionEntry {
  name: string;
  subscriptions?: PlanOffer[];
  trial?: TrialOffer;
  boltOns?: BoltOnOffer[];
  /** Its plans end on the day on which the other product does. */
  matchExpiry?: boolean;
  showMatchExpiryToggle?: boolean;
  subscriptionExpiry?: Dayjs;
  paymentRequired?: boolean;
  teacherRequired?: boolean;
}

export type ProductSelection = Partial<Record<ProductSlug, ProductSelectionEntry>>;

export interface ProductsSection {
  productSelection?: ProductSelection;
  discountCode?: DiscountCodeInfo | null;
  productsConfirmed?: boolean;
}

export interface MainTeacherRecord extends Person {
  /** Which of the two teachers' forms it comes from. */
  productSlug: ProductSlug;
  productName: string;
  /** The products that this teacher leads. */
  productSlugs: ProductSlug[];
  completed: boolean;
}

export interface NewUserRecord extends Partial<Person> {
  complete?: boolean;
}

export interface SubscriptionBilling extends Partial<Person>, PostalAddress {
  /** Of a user of the organisation; null for a new contact. */
  id?: number | null;
  /** The school's address is the billing address. */
  noAddress?: boolean;
  completed?: boolean;
}

export interface PaymentMethodChoice {
  type?: 'card' | 'invoice' | 'free' | null;
  complete?: boolean;
  /** The provider's id. */
  via?: string;
  invoice?: { purchaseOrderNo: string; vendorNo: string; comment: string };
}

export interface TermsRecord {
  isTeacher?: boolean;
  tcAgree?: boolean;
  complete?: boolean;
}

export interface CommentsRecord {
  comments?: string;
  purchaseOrderNumber?: string;
  complete?: boolean;
}

export interface SubscriptionTotal {
  /** With tax, rounded to the currency's decimals. */
  total: number;
  /** Not rounded. */
  vat: number;
  subTotal: number;
  currency: string;
}

/** All that a school has entered; each step writes one section. */
export interface SubscriptionForm {
  location: PurchaseCountry | null;
  school: SubscriptionSchool | null;
  products: ProductsSection;
  teachers: MainTeacherRecord[];
  billing: SubscriptionBilling;
  newUser: NewUserRecord;
  summary: boolean | null;
  /** The summary of the selection has been shown. */
  preSummary: boolean | null;
  comments: CommentsRecord;
  terms: TermsRecord;
  payment: PaymentMethodChoice | null;
  submission: boolean;
  total: SubscriptionTotal;
  /** The marketing code. */
  mcode?: string | null;
}

/** Empty while no step waits. */
export type SubscriptionStage =
  | 'location'
  | 'search'
  | 'schoolDetails'
  | 'products'
  | 'teachers'
  | 'newUser'
  | 'payment'
  | 'billing'
  | 'terms'
  | 'summary'
  | 'comments'
  | 'complete'
  | '';

/** Which steps show; it follows from the form. */
export interface SubscriptionFormState {
  showLocation: boolean;
  showSchoolSearch: boolean;
  showSchoolTitle: boolean;
  showSchoolDetails: boolean;
  showProducts: boolean;
  showTeacherDetails: boolean;
  showNewUser: boolean;
  showPayment: boolean;
  showBilling: boolean;
  showTerms: boolean;
  showSummary: boolean;
  showComments: boolean;
  showComplete: boolean;
  trialOnly: boolean;
  allowedSubs: boolean;
  currentStage: SubscriptionStage;
}

export const storageKeys = { form: 'subscription', orders: 'subscription_sc', via: 'marketing_via' } as const;

/** Its lines but the country, the missing ones as empty texts. */
export const addressOf = (place: PostalAddress) => ({
  address1: place.address1 ?? '',
  address2: place.address2 ?? '',
  town: place.town ?? '',
  region: place.region ?? '',
  postcode: place.postcode ?? '',
  phone_number: place.phone_number ?? '',
});

/** The organisation that a school is already, if any. */
export const orgIdOf = (school: SubscriptionSchool | null | undefined): number | undefined =>
  school?.existingOrg?.orgId ?? school?.existingOrg?.id ?? (school?.existingOrg ? school.id : undefined);
