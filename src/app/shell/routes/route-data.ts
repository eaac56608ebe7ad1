import type { Data } from '@angular/router';

/** Those who have a main menu, by the end of their area's address. */
type MenuRole = 'student' | 'child' | 'tutee' | 'teacher' | 'parent' | 'tutor';

/** What a route entry can tell its page and the preloader. */
export interface RouteData extends Data {
  /** Fetches the entry's code as soon as the first page is there. */
  preload?: boolean;
  /** Fetches the entry's code while a pupil, or a teacher, signs in. */
  preloadOnStudentLogin?: boolean;
  preloadOnTeacherLogin?: boolean;
  /**
   * Fetches the entry's code once the first page of these users stands, as their main menu leads there. The numbers are
   * the places in the menu, in whose order the pages come.
   */
  menuOf?: Readonly<Partial<Record<MenuRole, number>>>;
  /** Kind of organisation of a registration page, or kind of class of a band page. */
  type?: 'family' | 'tutor' | 'maths' | 'pastoral';
  /** Kind of organisation that seats are bought for; "family" when missing. */
  orgType?: 'family' | 'tutor';
  serviceType?: 'cogwick';
  /** The page runs inside another site and takes its session from the query. */
  embedded?: boolean;

  // No route or page uses what follows yet

  /** The play hub shows its backdrop behind the page. */
  bg?: boolean;
  /** This is the page with the photo of a class. */
  photo?: boolean;
}
