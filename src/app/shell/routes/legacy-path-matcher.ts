import { inject } from '@angular/core';
import { Router, type CanMatchFn, type UrlTree } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { rolePrefix } from './role-prefix';

/** First parts of older addresses, and what stands for them inside a role area. */
const legacySegmentMap: Readonly<Record<string, string>> = {
  user: '',
  game: 'game',
  gamel: 'gamel',
  play: 'play',
  viru: 'viru',
  tournaments: 'tournaments',
};

/** The way to the sign-in page, which afterwards leads on to an address inside the client. */
export const signInAndReturn = (router: Router, address: string): UrlTree =>
  router.parseUrl(`/public/auth/login?returnTo=${encodeURIComponent(address)}`);

/** Sends every address that no other entry matches to the user's role area, and a visitor to the sign-in page. */
export const legacyPathMatcher: CanMatchFn = (_route, segments, { queryParams, fragment }): UrlTree => {
  const store = inject(AppStore);
  const router = inject(Router);
  const parts = segments.map((segment) => segment.path);
  const path = `/${parts.join('/')}`;
  const target = (address: string): UrlTree => {
    const tree = router.parseUrl(address);
    tree.queryParams = { ...queryParams };
    tree.fragment = fragment;
    return tree;
  };
  const prefix = rolePrefix(store);
  if (parts.length === 0) return target(prefix);
  if (!store.isLoggedIn) {
    const wanted = target(path);
    wanted.fragment = null;
    return signInAndReturn(router, router.serializeUrl(wanted));
  }
  const [first, ...rest] = parts;
  if (!Object.hasOwn(legacySegmentMap, first)) {
    console.warn(`[routes] unknown path ${path} — sending to ${prefix}`);
    return target(prefix);
  }
  const destination = [prefix, legacySegmentMap[first], ...rest].filter(Boolean).join('/');
  // eslint-disable-next-line no-console -- says where an old link has led
  console.info(`[routes] legacy redirect: ${path} → ${destination}`);
  return target(destination);
};
