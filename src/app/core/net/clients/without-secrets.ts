const afterQuery = /(\/[^\s"'<>?#]*)[?#][^\s"'<>]*/g;
const linkKeys = /((?:auth3\/(?:key|magic-link|locked)|auth\/(?:key|jwt))\/)[^\s"'<>?#/]+/g;

/** Addresses without what may hold a token: the query, the fragment and the keys of sign-in links. */
export const withoutSecrets = (text: string): string => text.replace(afterQuery, '$1').replace(linkKeys, '$1:key');
