/**
 * The page that lists the members. A form tells it of a change even if the form itself was closed before the change was
 * saved.
 */
export abstract class MemberList {
  /**
   * Shows the members as they are now. Whatever is being typed in other forms stays. A form that closes waits for this,
   * which never rejects.
   */
  abstract memberChanged(): Promise<void>;
}
