import {
  type BehaviorSubject,
  concat,
  defer,
  filter,
  map,
  type Observable,
  of,
  type SchedulerLike,
  share,
  type Subject,
  switchMap,
  take,
  timer,
} from 'rxjs';
import type { ClockValue } from '#app/game/engine/running/running-game';

/** Seconds between the last question and the end of the game. */
export const closingSeconds = 5;

/** Counts whole seconds down to 0 and emits the first at once. The clock stands still while `pause$` holds true. */
export const countdownTimer = (
  seconds: number,
  scheduler: SchedulerLike,
  pause$?: BehaviorSubject<boolean>,
): Observable<number> =>
  timer(0, 1000, scheduler).pipe(
    filter(() => !pause$?.value),
    take(seconds + 1),
    map((_, tick) => seconds - tick),
    share(),
  );

interface QuestionClockOptions {
  scheduler: SchedulerLike;
  /** Seconds for each question. */
  seconds: number;
  /** Milliseconds between two questions. */
  gap: number;
  questionCount: number;
  questionEmpty$: Subject<void>;
  pause$?: BehaviorSubject<boolean>;
  /** Where the pupil asks for each question, the question's clock starts when this becomes true. */
  advance$?: BehaviorSubject<boolean>;
  /** Whether a closing count runs after the last question. */
  closing: boolean;
}

const closingCount = ({ closing, scheduler, pause$ }: QuestionClockOptions) =>
  countdownTimer(closing ? closingSeconds : 0, scheduler, pause$);

/**
 * Runs the clock of one question. When its time is up it emits on `questionEmpty$`; the answer unit then sends what was
 * typed, and that answer starts the next clock. Should no answer come, the next clock follows by itself.
 * @param number of the question, from 1
 * @param wait milliseconds before the clock starts
 */
export function questionCountdown(
  number: number,
  options: QuestionClockOptions,
  wait = options.gap,
): Observable<number> {
  const { scheduler, seconds, questionCount, questionEmpty$, pause$ } = options;
  const clock = countdownTimer(seconds, scheduler, pause$);
  const question = wait ? timer(wait, scheduler).pipe(switchMap(() => clock)) : clock;
  return question.pipe(
    switchMap((value) => {
      if (value > 0) return of(value);
      return defer(() => {
        questionEmpty$.next();
        return number < questionCount ? questionCountdown(number + 1, options) : closingCount(options);
      });
    }),
  );
}

/** Emits "-" for the gap between two questions, then runs the clock of the next one. */
export function delayInbetweenQuestions(
  number: number,
  options: QuestionClockOptions,
  wait = options.gap,
): Observable<ClockValue> {
  const { questionCount, advance$ } = options;
  if (number > questionCount) return closingCount(options);
  const clock = advance$
    ? advance$.pipe(
        filter((go) => go),
        switchMap(() => questionCountdown(number, options, 0)),
      )
    : questionCountdown(number, options, wait);
  return concat(of('-' as const), clock);
}
