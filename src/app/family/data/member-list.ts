/** The page that lists the members, for a form that may have been left before its save was answered. */
export abstract class MemberList {
  /** What is being typed elsewhere on the page stays. */
  abstract memberChanged(): void;
}
