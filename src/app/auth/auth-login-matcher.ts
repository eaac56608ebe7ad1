import type { UrlMatcher, UrlSegment } from '@angular/router';

const parameters = ['orgType', 'userType', 'orgId', 'pwdType'];

/**
 * Matches the choices made on the way to a login form, one part of the address each, with or without "login" before
 * them.
 */
export const authLoginMatcher: UrlMatcher = (segments) => {
  const choices = segments[0]?.path === 'login' ? segments.slice(1) : segments;
  if (choices.length > parameters.length) return null;
  const posParams: Record<string, UrlSegment> = {};
  choices.forEach((segment, place) => (posParams[parameters[place]] = segment));
  return { consumed: segments, posParams };
};
