/*
 * Checks where a buyer is sent on leaving a purchase: back to a given page or the billing page,
 * and onwards from the success screen.
 */
import { resolveBackUrl, resolveCtaRedirect } from './seat-purchase-redirects';

describe('the ways out of a seat purchase', () => {
  // The fourth address starts with a slash and a backslash, which browsers treat like two slashes,
  // so it would lead to another host.
  it.each([undefined, '', '//elsewhere.example', '/\\elsewhere.example', 'https://elsewhere.example/'])(
    'lead back to the billing page in place of %s',
    (returnUrl) => {
      expect(resolveBackUrl({ returnUrl, orgType: 'tutor' })).toBe('/tutor/tutor/more/billing');
      expect(resolveBackUrl({ returnUrl, orgType: null })).toBe('/family/parent/more/billing');
    },
  );

  it('lead back to a page of the client', () => {
    expect(resolveBackUrl({ returnUrl: '/family/parent/more' })).toBe('/family/parent/more');
  });

  // An empty address from the service counts as none; the last two actions ignore even a given
  // one.
  it.each([
    ['manage-seats', '', '/tutor/manage'],
    ['manage-seats', '/there', '/there'],
    ['back-to-billing', '', '/tutor/tutor/more/billing'],
    ['go-to-product', '/there', '/play'],
    ['magic-link-login', '/there', null],
  ] as const)('follow "%s" with the service naming "%s"', (ctaAction, serverRedirectUrl, address) => {
    expect(resolveCtaRedirect({ ctaAction, orgType: 'tutor', serverRedirectUrl })).toBe(address);
  });
});
