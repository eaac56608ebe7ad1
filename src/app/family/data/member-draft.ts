import type { FamilyMember } from '#app/core/net/endpoints/family-records';

/** A member as a form holds it. A new member has no id yet. */
export type MemberDraft = Partial<FamilyMember>;

/** Only adults sign in with an e-mail address. */
export const isAdult = ({ email }: MemberDraft): boolean => !!email;

/** Makes a random PIN between "0001" and "9999". */
export const drawPin = (): string =>
  String(1 + (crypto.getRandomValues(new Uint32Array(1))[0] % 9999)).padStart(4, '0');

export const fullName = ({ first_name, last_name }: MemberDraft): string =>
  [first_name, last_name].filter(Boolean).join(' ');
