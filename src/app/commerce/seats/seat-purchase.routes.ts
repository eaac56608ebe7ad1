import type { Routes } from '@angular/router';
import type { RouteData } from '#app/shell/routes/route-data';
import { commercePages } from '#app/commerce/commerce.pages';

const soldTo = (orgType: NonNullable<RouteData['orgType']>) => ({
  path: orgType,
  data: { orgType },
  ...commercePages.SeatPurchaseComponent,
});

/** All that is sold to families and tutors, for an area that wants it below one address of its own. */
export const SEAT_PURCHASE_ROUTES: Routes = [
  soldTo('family'),
  soldTo('tutor'),
  { path: 'renew/:orgId/:userId', ...commercePages.SeatPurchaseRenewalComponent },
  { path: 'add-seats/:orgId/:userId', ...commercePages.SeatPurchaseAddSeatsComponent },
  { path: '', pathMatch: 'full', redirectTo: 'family' },
];
