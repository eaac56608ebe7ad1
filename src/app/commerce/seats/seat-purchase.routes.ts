import type { Routes } from '@angular/router';
import { laterPurchases, seatPurchase } from '#app/commerce/commerce.routes';

/** All that is sold to families and tutors, for an area that wants it below one address of its own. */
export const SEAT_PURCHASE_ROUTES: Routes = [
  seatPurchase('family', 'family'),
  seatPurchase('tutor', 'tutor'),
  ...laterPurchases,
  { path: '', pathMatch: 'full', redirectTo: 'family' },
];
