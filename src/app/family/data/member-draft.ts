import type { FamilyMember } from '#app/core/net/endpoints/family-records';

/** A member in a form: one who is being added has no id yet. */
export type MemberDraft = Partial<FamilyMember>;

/** From "0001" to "9999", each as likely as the others. */
export const drawPin = (): string =>
  String(1 + (crypto.getRandomValues(new Uint32Array(1))[0] % 9999)).padStart(4, '0');

export const fullName = ({ first_name, last_name }: MemberDraft): string =>
  [first_name, last_name].filter(Boolean).join(' ');
