import type { Data } from '@angular/router';
import type { OrgRecord, UserRecord } from '#app/core/session/account/session-records';
import type { AppStore } from '#app/core/state/app.store';
import type { SeatPurchaseCountry, SeatPurchaseFormData } from '#app/commerce/seats/purchase/seat-purchase-records';
import { PurchaseIntent, PurchaseOrgType, type ServiceType } from '#app/commerce/seats/seat-purchase-codes';

interface SeatPurchaseEntryContext {
  orgType: PurchaseOrgType;
  serviceTypeOverride: ServiceType | null;
  embedded: boolean;
  intent: PurchaseIntent;
  /** True if a signed-in adult buys for their own organisation, whose record fills the form. */
  seedFromExistingOrg: boolean;
}

type Session = Pick<AppStore, 'isFamily' | 'isStudent' | 'isTutor' | 'org' | 'user'>;

/**
 * Works out who buys and what for. Only adults of a family or a tutor buy for the organisation that they have. While a
 * child or a school is signed in, the page signs up a new account.
 */
export function seatPurchaseEntryContext(data: Data, session: Session): SeatPurchaseEntryContext {
  const { isFamily, isStudent, isTutor, org, user } = session;
  const isBuyer = !!org && !!user && !isStudent && (isFamily || isTutor);
  const forTutor = isBuyer ? isTutor : data['orgType'] === PurchaseOrgType.TUTOR;
  return {
    orgType: forTutor ? PurchaseOrgType.TUTOR : PurchaseOrgType.FAMILY,
    serviceTypeOverride: data['serviceType'] ?? null,
    embedded: !!data['embedded'],
    intent: isBuyer ? PurchaseIntent.ADD_PRODUCT : PurchaseIntent.SIGNUP,
    seedFromExistingOrg: isBuyer,
  };
}

export function formDataFromOrg(
  org: OrgRecord,
  user: UserRecord,
  countries: readonly SeatPurchaseCountry[],
): Partial<SeatPurchaseFormData> {
  const country = countries.find(({ name }) => name === org.country);
  return {
    orgName: org.name,
    billingAddress: {
      addressLine1: org.address1 || '',
      addressLine2: org.address2 || '',
      town: org.town || '',
      region: org.region || '',
      postcode: org.postcode || '',
      country: org.country || '',
      phoneNumber: org.phone_number || '',
    },
    ...(country && { country }),
    accountDetails: { email: user.email, firstName: user.first_name, lastName: user.last_name },
  };
}
