import { expect, signIn, signInLearner, test } from './stage';

const people = {
  pupil: { orgId: 101, username: 'mila.tarn', home: '/school/student' },
  child: { orgId: 201, username: 'juno.osterley', home: '/family/child' },
  tutee: { orgId: 301, username: 'ravi.moss', home: '/tutor/tutee' },
  teacher: { email: 'teacher@larkhill.example', password: 'Teacher1', home: '/school/teacher' },
  manager: { email: 'manager@larkhill.example', password: 'Manager1', home: '/school/teacher' },
  trust: { email: 'trust@fenwater.example', password: 'Trust123', home: '/school/teacher' },
  parent: { email: 'parent@osterley.example', password: 'Parent12', home: '/family/parent' },
  tutor: { email: 'tutor@quickstep.example', password: 'Tutor123', home: '/tutor/tutor' },
  visitor: { home: '/public' },
};

type Who = keyof typeof people;
const homeAdults: Who[] = ['parent', 'tutor'];
const adults: Who[] = ['teacher', 'manager', 'trust', ...homeAdults];

/**
 * Who belongs at each address, the service's own staff aside. `admin.routes.spec.ts` opens all of the staff's pages.
 */
const addresses: Record<string, readonly Who[]> = {
  '/admin/components': [],
  '/admin/components/model-page': [],
  '/admin/tools': [],
  '/admin/feature-calculator': [],
  '/admin/marketing': [],
  '/admin/wonde': [],
  '/admin/question-generator': [],
  '/admin/error-test': [],
  '/admin/failed-family-payments': [],
  '/admin/country-payment-config': [],
  '/admin/login': [],
  '/admin/manage-profiles': [],
  '/admin/log': [],
  '/admin/switch-accounts': [],
  '/admin/viru/builder': [],
  '/school/teacher/viru/builder': [],
  '/admin/org-settings': [],
  '/admin/dlo': [],
  '/school/teacher/qlvo/resources/downloads': adults,
  '/school/student/mtc/play/mtc': ['pupil'],
  '/school/teacher/qlvo/dashboard': adults,
  '/school/teacher/manage/subscriptions/renew': adults,
  '/school/teacher/qlvo/online/tournaments': adults,
  '/school/teacher/qlvo/online/tournaments/vivovo-vo-vuz-udore/builder': ['teacher', 'manager'],
  '/public/t/battles/groups': adults,
  '/public/subscription/overview': adults,
  '/public/register/school/trust': adults,
  '/public/register/family/extend': homeAdults,
  '/family/parent/more/billing': homeAdults,
  '/family/parent/subscribe': homeAdults,
  // Names the organisation and a user.
  '/tutor/tutor/renew/301/1': homeAdults,
  '/school/teacher/game/home': adults,
  '/school/student/game/manage-baseline': [],
  '/school/student/game/home': ['pupil'],
  '/school/student/account/details': ['pupil'],
  '/school/student/band/maths/stats': ['pupil'],
  '/school/student/tournaments/battles': ['pupil'],
  '/school/teacher/tournaments/topofthevorls/805': adults,
  '/family/parent/game/home': homeAdults,
  '/family/parent/manage': homeAdults,
  '/tutor/tutor/manage': homeAdults,
  '/public/teleport': ['pupil', 'child', 'tutee'],
  '/family/child/game/home': ['child'],
  '/tutor/tutor/game/home': homeAdults,
  '/tutor/tutor/settings': homeAdults,
  '/school/student/shop': ['pupil'],
  '/tutor/tutee/game/home': ['tutee'],
};

for (const [who, person] of Object.entries(people)) {
  test(`the ${who} is led home from the addresses of others`, async ({ page, stage }) => {
    if ('email' in person) await signIn(page, stage.service, person.email, person.password);
    if ('username' in person) await signInLearner(page, stage.service, person.username, person.orgId);
    await page.goto('/admin');
    await expect(page).toHaveURL(({ pathname }) => pathname.startsWith(person.home) || pathname === '/');
    for (const [address, belong] of Object.entries(addresses)) {
      if (belong.includes(who as Who)) continue;
      // The address changes as by a step in the browser's history, so that the whole client isn't loaded again for
      // each.
      await page.evaluate((to) => {
        history.pushState(null, '', to);
        dispatchEvent(new PopStateEvent('popstate'));
      }, address);
      await expect(page, address).toHaveURL(
        ({ pathname }) => pathname !== address && (pathname.startsWith(person.home) || pathname === '/'),
      );
    }
  });
}
