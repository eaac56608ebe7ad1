/*
 * Runs the real addresses, redirects and guards of `appRoutes` in a router whose pages are empty,
 * and checks where each kind of user ends up. `withoutPages` swaps the pages, `people` gives the
 * store its roles, and `open` navigates and returns the final address. Two further tests walk
 * through the route tables themselves, looking for frames without a page and pages without a
 * title. The daily limit is played through with a stub, whose state the tests change through
 * `secondsPlayed` and `openFor`.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, type Routes } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AppStore } from '#app/core/state/app.store';
import { WellbeingInfoService } from '#app/kit/wellbeing/wellbeing-info.service';
import { appRoutes } from './app.routes';

@Component({ template: '' })
class Page {}

/**
 * Stands for the lazily loaded games. The redirect to "home" is why "/school/student/game" ends at
 * "/school/student/game/home" in the tables below.
 */
const games = () => [
  { path: '', pathMatch: 'full' as const, redirectTo: 'home' },
  { path: 'home', component: Page },
  { path: 'play/:mode', component: Page },
  { path: 'manage-baseline', component: Page },
];
/**
 * Takes whatever address is left for the other lazy parts, so a test of these sees their guards
 * and prefixes, not whether the page exists.
 */
const anything = () => [{ path: '**', component: Page }];

/** The same addresses and guards, without the code of the pages. */
const withoutPages = (routes: Routes): Routes =>
  routes.map(({ component, loadComponent, loadChildren, children, ...route }) => ({
    ...route,
    ...((component ?? loadComponent) && { component: Page }),
    ...(loadChildren && { loadChildren: route.path === 'game' || route.path === '' ? games : anything }),
    ...(children && { children: withoutPages(children) }),
  }));

/**
 * Laid over the store for each test. `newParent` differs from `parent` by the empty `user`, which
 * replaces the named one and leads to the set-up. `nobodyInParticular` is signed in without a
 * role, unlike `visitor`, who isn't signed in.
 */
const people = {
  visitor: {},
  pupil: { isStudent: true, orgType: 'org' },
  child: { isStudent: true, isFamily: true, orgType: 'family' },
  tutee: { isStudent: true, isTutor: true, orgType: 'tutor' },
  teacher: { isManager: true, orgType: 'org' },
  parent: { isManager: true, isFamily: true, orgType: 'family' },
  newParent: { isManager: true, isFamily: true, orgType: 'family', user: {} },
  tutor: { isManager: true, isTutor: true, orgType: 'tutor' },
  nobodyInParticular: {},
} as const;

const orderPlaced = '/school/teacher/manage/subscriptions/success';

describe('routes', () => {
  let router: Router;
  let store: AppStore;
  let secondsPlayed = 0;
  let openFor: string | null = null;
  const dailyPlay = {
    // Reads `secondsPlayed` at each call, so a test can let time pass between two navigations.
    refresh: async () => ({ limit: { active: true, minutes: 20 }, secondsPlayed }),
    loadSample: vi.fn(),
    // Blocks from 1200 seconds on: 1199 still leaves every mode open. The mode in `openFor` is
    // exempt, as a teacher's task is.
    blocks: (mode: string) => secondsPlayed >= 20 * 60 && mode !== openFor,
  };

  // Gives the address after all redirects. Whether the navigation succeeded isn't looked at,
  // because a refused one is told by the address too.
  const open = async (address: string) => {
    await router.navigateByUrl(address);
    return router.url;
  };

  beforeEach(() => {
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.spyOn(console, 'info').mockReturnValue();
    // Notices and the wellbeing window are answered at once, since nobody is there to close them.
    TestBed.configureTestingModule({
      providers: [
        provideRouter(withoutPages(appRoutes)),
        provideTranslateService(),
        { provide: NoticesService, useValue: { alert: async () => undefined } },
        { provide: DailyPlayService, useValue: dailyPlay },
        { provide: WellbeingInfoService, useValue: { open: async () => undefined } },
      ],
    });
    // Injecting has to wait until the module is configured, because the first `inject` fixes its
    // providers.
    router = TestBed.inject(Router);
    store = TestBed.inject(AppStore);
  });

  // Each row is a person, the address opened and the address reached. "/play/gig" shows several
  // steps in one: a pupil is taken to their own area, and the old name "gig" becomes "baseline".
  // Query parameters survive a move within an area, while `returnTo` holds them encoded and drops
  // the fragment "#top".
  it.each<[keyof typeof people, string, string]>([
    ['visitor', '/', '/public'],
    ['visitor', '/?lang=fr', '/public?lang=fr'],
    ['visitor', '/school/student/game/home', '/public'],
    ['visitor', '/user/shop?x=1#top', '/public/auth/login?returnTo=%2Fuser%2Fshop%3Fx%3D1'],
    ['visitor', '/auth/school', '/public/auth/school'],
    ['visitor', '/login/42?x=1', '/public/login/42?x=1'],
    ['visitor', '/family/manage', '/family/switch'],
    ['visitor', '/register/family/subscribe', '/public/register/family/subscribe'],
    ['visitor', '/registration', '/public/subscription'],
    ['visitor', '/register/tutor/extend', '/public/auth/login?returnTo=%2Fpublic%2Fregister%2Ftutor%2Fextend'],
    ['visitor', orderPlaced, `/public/auth/login?returnTo=${encodeURIComponent(orderPlaced)}`],
    ['pupil', '/', '/school/student/game/home'],
    ['pupil', '/public', '/school/student/game/home'],
    ['pupil', '/play', '/school/student/game/home'],
    ['pupil', '/play/gig', '/school/student/game/play/baseline'],
    ['pupil', '/game/play/garage?x=1', '/school/student/game/play/garage?x=1'],
    ['pupil', '/user/account/details?t=charts', '/school/student/account/details?t=charts'],
    ['pupil', '/school/teacher/shop', '/school/student/game/home'],
    ['pupil', '/family/child/game/play/garage', '/school/student/game/home'],
    ['pupil', '/tutor/tutor/game/play/garage', '/school/student/game/home'],
    ['pupil', '/tutor/tutee/game/play/garage', '/school/student/game/home'],
    ['child', '/', '/family/child/game/home'],
    ['child', '/family/parent/manage', '/family/child/game/home'],
    ['child', '/school/student/shop', '/family/child/game/home'],
    ['tutee', '/gamel/play/gig', '/tutor/tutee/game/play/baseline'],
    ['teacher', '/', '/school/teacher/game/home'],
    ['teacher', orderPlaced, orderPlaced],
    ['teacher', '/school/student/shop', '/school/teacher/game/home'],
    ['teacher', '/school/teacher/gamel/play/gig?x=1', '/school/teacher/game/play/baseline?x=1'],
    ['teacher', '/school/student/time-up', '/school/teacher/game/home'],
    ['teacher', '/school/student/time-up?preview&minutes=30', '/school/student/time-up?preview=&minutes=30'],
    ['teacher', '/qlvo/dashboard', '/school/teacher/qlvo/dashboard'],
    ['pupil', '/school/teacher/qlvo/dashboard', '/school/student/game/home'],
    ['teacher', '/manage/nothing', '/school/teacher/game/home'],
    ['parent', '/', '/family/parent'],
    ['parent', '/family/manage', '/family/parent/manage'],
    ['parent', '/family/parent/x', '/family/parent'],
    ['parent', '/public', '/family/parent/game/home'],
    ['newParent', '/public', '/setup'],
    ['parent', '/public/register/family/extend', '/public/register/family/extend'],
    ['tutor', '/public/register/family/extend', '/public/register/tutor/extend'],
    ['tutee', '/public/register/tutor/extend', '/tutor/tutee/game/home'],
    ['teacher', '/public/register/family/extend', '/school/teacher/game/home'],
    ['tutor', '/wrangles/games', '/tutor/tutor'],
    ['nobodyInParticular', '/play', '/public'],
    ['nobodyInParticular', '/school/student', '/public'],
  ])('%s at %s ends at %s', async (who, address, end) => {
    // The order matters: the person's own `user` wins over the default one, and `isLoggedIn` comes
    // last, so everybody but the visitor is signed in.
    Object.assign(store, { user: { vorlname: 'Disco Otter' } }, people[who], { isLoggedIn: who !== 'visitor' });
    expect(await open(address)).toBe(end);
  });

  it('has a page at the address of every frame, so that nobody sees an empty one', () => {
    const emptyFrames = (routes: Routes, above = ''): string[] =>
      routes.flatMap(({ path, children }) => {
        // A route without children written in place is no frame here. Lazy children aren't loaded,
        // so they aren't looked into.
        if (!children?.length) return [];
        const address = `${above}/${path}`;
        // A child with an empty path is enough, be it a page, a redirect or a group. The search
        // goes on below the frame in either case, with its address put in front.
        return [...(children.some((child) => child.path === '') ? [] : [address]), ...emptyFrames(children, address)];
      });
    // Only this frame has no page at its own address: a redirect takes that before the frame is asked.
    expect(emptyFrames(appRoutes)).toEqual(['/school/teacher']);
  });

  it('titles every page', async () => {
    // Uses the real `appRoutes`, and really loads the lazy route tables, though not the components
    // of the pages.
    const untitled = async (routes: Routes, above = ''): Promise<string[]> => {
      const found = await Promise.all(
        routes.map(async (route) => {
          const address = `${above}/${route.path ?? ''}`;
          // The search ends at a title, since the router lets the pages below inherit it, and at a
          // redirect, which shows no page.
          if (route.title || route.redirectTo !== undefined) return [];
          const load = route.loadChildren as (() => Promise<Routes>) | undefined;
          const children = [...(route.children ?? []), ...((await load?.()) ?? [])];
          // A component with children is only a frame; its children are asked for their titles
          // instead.
          const isPage = (route.component || route.loadComponent) && !children.length;
          return [...(isPage ? [address] : []), ...(await untitled(children, address))];
        }),
      );
      return found.flat();
    };
    // The start page keeps the title of the document.
    expect(await untitled(appRoutes)).toEqual(['/public//', '/public//login/:orgid']);
  });

  describe('daily limit', () => {
    beforeEach(() => {
      // Exactly the limit of 20 minutes, with no task that is exempt. Both variables outlive a
      // test, so they are set anew each time.
      [secondsPlayed, openFor] = [1200, null];
      Object.assign(store, people.pupil, { isLoggedIn: true });
    });

    // A blocked game leads to the hub it belongs to, so "mtc/play/garage" ends at "mtc/home" and
    // not at "game/home". The check at "mtc/play/mtc" stays open, although the stub's `blocks` is
    // true for every mode here.
    it.each([
      ['/school/student/time-up', '/school/student/time-up'],
      ['/school/student/game/play/garage', '/school/student/game/home'],
      ['/school/student/mtc/play/garage', '/school/student/mtc/home'],
      ['/school/student/mtc/play/mtc', '/school/student/mtc/play/mtc'],
      ['/school/student/shop', '/school/student/shop'],
    ])('opened at %s, a pupil whose time is up is at %s', async (address, end) => {
      expect(await open(address)).toBe(end);
    });

    it('keeps a pupil on the hub until there is time again, or a task of the teacher', async () => {
      const garage = '/school/student/game/play/garage';
      expect(await open('/')).toBe('/school/student/game/home');
      expect(await open(garage)).toBe('/school/student/game/home');
      // The time is still up, at 1200 seconds: only the exemption opens the game.
      openFor = 'garage';
      expect(await open(garage)).toBe(garage);
      openFor = null;
      // One second below the limit. The page for a time that is up now sends the pupil away, and
      // the game opens without an exemption.
      secondsPlayed = 1199;
      expect(await open('/school/student/time-up')).toBe('/school/student/game/home');
      await open('/');
      expect(await open(garage)).toBe(garage);
    });
  });
});
