import type { Data } from '@angular/router';

/** What a route entry can tell its page and the preloader. */
export interface RouteData extends Data {
  /** Fetches the entry's code as soon as the first page is there. */
  preload?: boolean;
  /** Fetches the entry's code while a pupil, or a teacher, signs in. */
  preloadOnStudentLogin?: boolean;
  preloadOnTeacherLogin?: boolean;
  /** The play hub shows its backdrop behind the page. */
  bg?: boolean;
  /** Kind of organisation of a registration page, or kind of class of a band page. */
  type?: 'family' | 'tutor' | 'maths' | 'pastoral';
  photo?: boolean;
  /** Kind of organisation that seats are bought for; "family" when missing. */
  orgType?: 'family' | 'tutor';
  serviceType?: 'cogwick';
  /** The page runs inside another site and takes its session from the query. */
  embedded?: boolean;
}
