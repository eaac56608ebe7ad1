import type { Routes } from '@angular/router';
import { laterPurchases, seatPurchase } from '#app/commerce/commerce.routes';

/** All pages on which families and tutors buy seats, for mounting them below a single address. No area does so yet. */
export const SEAT_PURCHASE_ROUTES: Routes = [
  seatPurchase('family', 'family'),
  seatPurchase('tutor', 'tutor'),
  ...laterPurchases,
  { path: '', pathMatch: 'full', redirectTo: 'family' },
];
