/*
 * Lists the addresses for signing up, renewing and buying more, which the public area mounts below
 * "register" and "subscription2". Several addresses share one page and differ only in route data
 * or parameters, so the page learns from these what to show. A "cogwick" variant adds the embedded
 * data to whatever the plain address has: the family form gets orgType "family", serviceType
 * "cogwick" and embedded true. The two "extend" pages alone carry a guard here, which sends
 * visitors to sign in first.
 */
import type { RouteData } from '../route-data';
import { renewalGuard } from '../route-guards';
import type { TableRoute } from './page-table';

/** The page runs inside the sibling product's site. */
const embedded = { serviceType: 'cogwick', embedded: true } satisfies RouteData;

/** Where families and tutors sign up, renew and buy more; the school's forms have a table of their own. */
export const registerRoutes: readonly TableRoute[] = [
  { path: '', pathMatch: 'full', redirectTo: '/subscription', needs: 'subscriptionRoutes' },
  { path: 'family_old', page: 'RegistrationPage', data: { type: 'family' } },
  { path: 'tutor_old', page: 'RegistrationPage', data: { type: 'tutor' } },
  { path: 'family/extend', page: 'RegistrationFamilyExtendComponent', canActivate: [renewalGuard('family')] },
  { path: 'tutor/extend', page: 'TutorExtendComponent', canActivate: [renewalGuard('tutor')] },
  {
    path: 'family',
    children: [
      { path: '', page: 'FamilyPrecheckComponent' },
      { path: 'subscribe', page: 'SeatPurchaseComponent', data: { orgType: 'family' } },
      { path: 'cogwick', page: 'SeatPurchaseComponent', data: { orgType: 'family', ...embedded } },
    ],
  },
  {
    path: 'tutor',
    children: [
      { path: '', page: 'SeatPurchaseComponent', data: { orgType: 'tutor' } },
      { path: 'cogwick', page: 'SeatPurchaseComponent', data: { orgType: 'tutor', ...embedded } },
    ],
  },
  { path: 'renew/:orgId/:userId', page: 'SeatPurchaseRenewalComponent' },
  { path: 'renew/:orgId/:userId/cogwick', page: 'SeatPurchaseRenewalComponent', data: embedded },
  { path: 'add-seats/:orgId/:userId', page: 'SeatPurchaseAddSeatsComponent' },
  { path: 'add-seats/:orgId/:userId/cogwick', page: 'SeatPurchaseAddSeatsComponent', data: embedded },
  { path: 'add-product/:orgId/:userId/cogwick', page: 'SeatPurchaseAddProductComponent', data: embedded },
  { path: 'school', page: 'subscriptionRoutes' },
  { path: 'login-details-request', page: 'RegistrationLoginDetailsRequestComponent' },
];

/**
 * Gives each school address the same page, so only the parameters tell them apart. The order of
 * the calls matters: "school/jwt/abc" also fits "school/:type/:orgid" and would arrive there as
 * type "jwt" with orgid "abc", so the fixed words must come first.
 */
const schoolForm = (path: string): TableRoute => ({ path, page: 'Subscription2HomeComponent' });

/** The second version of the subscription forms. The page reads whichever parameters its address carries. */
export const subscription2Routes: readonly TableRoute[] = [
  schoolForm(''),
  { path: 'family', page: 'Subscription2FtComponent', data: { type: 'family' } },
  { path: 'tutor', page: 'Subscription2FtComponent', data: { type: 'tutor' } },
  schoolForm('school'),
  schoolForm('school/retrial/:retrialToken/s/:service/r/:redirect'),
  schoolForm('school/retrial/:retrialToken/s/:service'),
  schoolForm('school/jwt/:jwtToken'),
  schoolForm('school/:type'),
  schoolForm('school/:type/org/:orgid'),
  schoolForm('school/:type/:orgid'),
];
