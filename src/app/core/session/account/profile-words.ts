/*
 * Holds the words for each kind of account, with capitalised forms derived from them; plurals are
 * written out because "child" becomes "children", which no added "s" would give.
 */
import { capitalised } from '#app/core/display/capitalised';
import type { UserProfileWords } from './session-records';

const words = (singular: string, plural: string): UserProfileWords => ({
  singular,
  plural,
  title: capitalised(singular),
  titlePlural: capitalised(plural),
});

/** What the two kinds of account in an organisation are called. */
export const userProfiles = {
  teacher: words('teacher', 'teachers'),
  tutor: words('tutor', 'tutors'),
  parent: words('parent', 'parents'),
  student: words('student', 'students'),
  child: words('child', 'children'),
  tutee: words('tutee', 'tutees'),
} as const;
