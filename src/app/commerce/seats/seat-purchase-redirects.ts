import { ConfirmationCtaAction, type OrgTypeCode, PurchaseOrgType } from './seat-purchase-codes';

export const ORG_TYPE_LOGIN_PATHS: Readonly<Record<OrgTypeCode, string>> = {
  f: '/auth/family',
  t: '/auth/tutor/tutor',
  s: '/auth/school/teacher',
};

/**
 * Where a purchase leads in the end. The shell turns `/play` and the `manage` addresses into those of the user's own
 * area.
 */
export const PostPurchaseRoute = {
  PRODUCT: '/play',
  FAMILY_BILLING: '/family/parent/more/billing',
  TUTOR_BILLING: '/tutor/tutor/more/billing',
  FAMILY_MANAGE: '/family/manage',
  TUTOR_MANAGE: '/tutor/manage',
} as const;

/** The page with a buyer's plan. Without a type it is the families' one, which lets tutors in as well. */
export const billingPathFor = (orgType?: PurchaseOrgType | null): string =>
  orgType === PurchaseOrgType.TUTOR ? PostPurchaseRoute.TUTOR_BILLING : PostPurchaseRoute.FAMILY_BILLING;

/** The address to which the success screen's button leads; none for a new user, who has to be signed in first. */
export function resolveCtaRedirect({
  ctaAction,
  orgType,
  serverRedirectUrl,
}: {
  ctaAction: ConfirmationCtaAction;
  orgType?: PurchaseOrgType | null;
  serverRedirectUrl?: string | null;
}): string | null {
  switch (ctaAction) {
    case ConfirmationCtaAction.BACK_TO_BILLING:
      return serverRedirectUrl || billingPathFor(orgType);
    case ConfirmationCtaAction.MANAGE_SEATS:
      if (serverRedirectUrl) return serverRedirectUrl;
      return orgType === PurchaseOrgType.TUTOR ? PostPurchaseRoute.TUTOR_MANAGE : PostPurchaseRoute.FAMILY_MANAGE;
    case ConfirmationCtaAction.GO_TO_PRODUCT:
      return PostPurchaseRoute.PRODUCT;
    case ConfirmationCtaAction.MAGIC_LINK_LOGIN:
      return null;
  }
}

/** Whether a text is a path inside this client, so that nobody can be led elsewhere. */
const isSafeReturnUrl = (text?: string | null): text is string =>
  !!text && text.startsWith('/') && !text.startsWith('//') && !text.includes('\\');

export const resolveBackUrl = ({
  returnUrl,
  orgType,
}: {
  returnUrl?: string | null;
  orgType?: PurchaseOrgType | null;
}): string => (isSafeReturnUrl(returnUrl) ? returnUrl : billingPathFor(orgType));
