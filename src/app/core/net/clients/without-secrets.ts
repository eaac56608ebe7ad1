const afterQuery = /(\/[^\s"'<>?#]*)[?#][^\s"'<>]*/g;
/**
 * Addresses whose last part is secret: it lets anybody sign in, or is a picture of a PIN, whose pictures are loaded in
 * the PIN's order.
 */
const secretAddresses = [
  'auth3/(?:key|magic-link|locked)',
  'auth/(?:key|jwt)',
  '(?:school|subscriptions?)/(?:jwt|retrial)',
  'seat-purchase/status',
  'assets/pin',
];
const linkKeys = new RegExp(`((?:${secretAddresses.join('|')})/)[^\\s"'<>?#/]+`, 'g');
const secretFields = new Set(['token', 'jwt', 'jwtToken', 'pin', 'password', 'pass', 'pw', 'hash', 'pinHash']);

/** Takes out of addresses what may hold a token: the query, the fragment and the keys of sign-in links. */
export const withoutSecrets = (text: string): string => text.replace(afterQuery, '$1').replace(linkKeys, '$1:key');

/** Writes a record as JSON, without its tokens, passwords and PINs. */
export const jsonWithoutSecrets = (value: unknown): string | undefined =>
  JSON.stringify(value, (key, field: unknown) => (secretFields.has(key) ? undefined : field));
