const afterQuery = /(\/[^\s"'<>?#]*)[?#][^\s"'<>]*/g;
/** Whoever knows the last part of such an address can sign in; the pictures of a PIN are fetched in its order. */
const secretAddresses = [
  'auth3/(?:key|magic-link|locked)',
  'auth/(?:key|jwt)',
  '(?:school|subscriptions?)/(?:jwt|retrial)',
  'seat-purchase/status',
  'assets/pin',
];
const linkKeys = new RegExp(`((?:${secretAddresses.join('|')})/)[^\\s"'<>?#/]+`, 'g');
const secretFields = new Set(['token', 'jwt', 'jwtToken', 'pin', 'password', 'pass', 'pw', 'hash', 'pinHash']);

/** Addresses without what may hold a token: the query, the fragment and the keys of sign-in links. */
export const withoutSecrets = (text: string): string => text.replace(afterQuery, '$1').replace(linkKeys, '$1:key');

/** The JSON text of a record without its tokens, passwords and PINs. */
export const jsonWithoutSecrets = (value: unknown): string | undefined =>
  JSON.stringify(value, (key, field: unknown) => (secretFields.has(key) ? undefined : field));
