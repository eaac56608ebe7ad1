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
  /** The school's number in its country's directory of schools. */
  urn?: string | number;
  vat_number?: string;
  /**
   * True if the VAT number was typed into this form rather than known to the service, so that it can still be
   * corrected.
   */
  vatTyped?: boolean;
  /** A copy of `region`, which nothing reads. */
  subCountry?: string;
  allowedSubs?: boolean;
  /** What the service knows of the organisation; missing for a new school. Nothing reads `exists` and `authorised`. */
  existingOrg?: Partial<ExistingOrgDetails> & { id?: number; orgId?: number; exists?: boolean; authorised?: boolean };
  completed?: boolean;
  /** True if the record was stored on the device, where dates become texts. Nothing reads it. */
  fromStorage?: boolean;
}

/** What is chosen of one product. A list is missing rather than empty. */
export interface ProductSelectionEntry {
  name: string;
  subscriptions?: PlanOffer[];
  trial?: TrialOffer;
  boltOns?: BoltOnOffer[];
  /** True if its plans end on the same day as those of the other product. */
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
  /**
   * Which of the two groups of fields this teacher was entered in: "cogwick" for the second, else "qlvo", even if the
   * teacher leads only Cogwick.
   */
  productSlug: ProductSlug;
  productName: string;
  /** All products that this teacher leads. */
  productSlugs: ProductSlug[];
  /** Ids of the schools that the form's teachers had already when they were entered. */
  earlierSchools?: number[];
  completed: boolean;
}

export interface NewUserRecord extends Partial<Person> {
  complete?: boolean;
}

export interface SubscriptionBilling extends Partial<Person>, PostalAddress {
  /** Id of the contact if they are a user of the organisation; null for somebody new. */
  id?: number | null;
  /** True if the bill goes to the school's own address. */
  noAddress?: boolean;
  completed?: boolean;
}

export interface PaymentMethodChoice {
  type?: 'card' | 'invoice' | 'free' | null;
  complete?: boolean;
  /** Id of the payment provider. */
  via?: string;
  /** No screen asks for `vendorNo` and `comment`, so they are empty. */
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
  /** Total with tax, rounded to the decimals of the currency. */
  total: number;
  /** Tax, not rounded. */
  vat: number;
  subTotal: number;
  currency: string;
}

/** All that a school enters in the form. Each step writes its own part. */
export interface SubscriptionForm {
  location: PurchaseCountry | null;
  school: SubscriptionSchool | null;
  products: ProductsSection;
  teachers: MainTeacherRecord[];
  billing: SubscriptionBilling;
  newUser: NewUserRecord;
  summary: boolean | null;
  /** True once the dialog has shown the chosen products and their price. */
  preSummary: boolean | null;
  comments: CommentsRecord;
  terms: TermsRecord;
  payment: PaymentMethodChoice | null;
  /** True once the order is placed. */
  submission: boolean;
  total: SubscriptionTotal;
  /** Marketing code, from the address or for the offer until a given day. It decides the plans and prices. */
  mcode?: string | null;
}

/** The step that the buyer has to do next; empty if there is none. */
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

/** Which steps show. It is worked out from the form. */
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

/** The address without its country. Missing lines become empty texts. */
export const addressOf = (place: PostalAddress) => ({
  address1: place.address1 ?? '',
  address2: place.address2 ?? '',
  town: place.town ?? '',
  region: place.region ?? '',
  postcode: place.postcode ?? '',
  phone_number: place.phone_number ?? '',
});

/** Id of the organisation as which the service knows a school; undefined for a new school. */
export const orgIdOf = (school: SubscriptionSchool | null | undefined): number | undefined =>
  school?.existingOrg?.orgId ?? school?.existingOrg?.id ?? (school?.existingOrg ? school.id : undefined);
