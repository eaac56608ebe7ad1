/** The query parameter that names the page to go back to. */
export const RETURN_URL_PARAM = 'returnUrl';

/** What the router's `navigate` takes. */
interface SeatPurchaseDashboardLink {
  commands: [page: string, orgId: number, userId: number];
  extras: { queryParams: Record<typeof RETURN_URL_PARAM, string> };
}

interface SeatBuyer {
  isTutor: boolean;
  orgId: number;
  userId: number;
  returnUrl: string;
}

/** The area of a tutor, or of a family's adults. */
export const orgBasePath = (isTutor: boolean): string => (isTutor ? '/tutor/tutor' : '/family/parent');

/** The way to the page on which more seats are bought. */
export const addSeatsNavigation = ({ isTutor, orgId, userId, returnUrl }: SeatBuyer): SeatPurchaseDashboardLink => ({
  commands: [`${orgBasePath(isTutor)}/add-seats`, orgId, userId],
  extras: { queryParams: { [RETURN_URL_PARAM]: returnUrl } },
});
