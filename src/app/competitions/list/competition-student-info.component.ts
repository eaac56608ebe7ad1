/*
 * Shows when a battle starts and ends, then an invitation to practise with the battle's name and
 * the time until it begins. Boxes for the daily playing hours and the daily limit appear only if
 * the record's own flags, `restrictedTimes` and `dailyLimitEnabled`, are set. Both dates are bound
 * as HTML, since the pipe is asked for its HTML form. The component doesn't check that the battle
 * still lies ahead: whoever places it has to do that.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { FromUnixPipe } from '#app/kit/pipes/from-unix.pipe';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { BattleClock } from './battle-clock';
import { RelativeDatePipe } from './relative-date.pipe';

/** Announces a battle that has not begun. */
@Component({
  selector: 'qlv-competition-student-info',
  imports: [DatePipe, FromUnixPipe, LoadExternallyPipe, RelativeDatePipe, TranslatePipe],
  template: `
    @let battle = competition();
    <dl class="auto-columns">
      <div>
        <dt>{{ 'competition.startDateTime' | translate }}</dt>
        <dd [innerHTML]="battle.startTs | qlvDate: 'dateCustomHtml' : null : dateAndTime"></dd>
      </div>
      <div>
        <dt>{{ 'competition.endDateTime' | translate }}</dt>
        <dd [innerHTML]="battle.endTs | qlvDate: 'dateCustomHtml' : null : dateAndTime"></dd>
      </div>
      @if (battle.restrictedTimes) {
        <div>
          <dt>{{ 'competition.dailyPlayTimes' | translate }}</dt>
          <dd class="from-to">
            {{ battle.restrictedStartTs | fromUnix: 'HH:mm' }} - {{ battle.restrictedEndTs | fromUnix: 'HH:mm' }}
          </dd>
        </div>
      }
      @if (battle.dailyLimitEnabled) {
        <div>
          <dt>{{ 'competition.dailyPlayLimit' | translate }}</dt>
          <dd>{{ 'competition.minutes' | translate: { minutes: battle.dailyLimitMinutes } }}</dd>
        </div>
      }
    </dl>
    <div class="invitation">
      <img clutter alt="" [src]="'assets/images/Tev.png' | loadExternally" />
      <p>
        <strong>{{ battle.name }}</strong>
        <span>{{ battle | relativeDate: 'begins' : now() }}</span>
        <b>{{ 'competition.getPracticing' | translate }}</b>
      </p>
      <img clutter class="second" alt="" [src]="'assets/images/star-character.png' | loadExternally" />
    </div>
  `,
  styles: `
    :host {
      --column-width: 180px;

      display: block;
      padding: var(--card-padding);
      border-block-start: 1px solid var(--line);
      text-align: center;
    }
    dl {
      align-items: stretch;
      margin: 0 0 var(--space-4);
    }
    dl > div {
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
      background: var(--surface-soft);
    }
    dt {
      font-size: var(--text-xs);
      text-transform: uppercase;
    }
    dd {
      margin: 0;
      font-weight: 700;
    }
    .invitation {
      display: flex;
      align-items: center;
      gap: var(--space-4);
    }
    p {
      display: grid;
      flex: 1;
      gap: var(--space-1);
      font-size: var(--text-lg);
    }
    strong {
      color: var(--mark-text);
      font: 800 clamp(var(--text-lg), 4vw, var(--text-3xl)) / 1.1 var(--font-display);
    }
    img {
      block-size: clamp(110px, 20vw, 170px);
    }
    @media (width < 480px) {
      .second {
        display: none;
      }
    }
  `,
})
export class CompetitionStudentInfoComponent {
  /**
   * Handed to `relativeDate` as an argument, so that the pipe gets a new value with each tick and
   * the words about the start keep up with the time. Needs a `BattleClock` provided further up.
   */
  protected readonly now = inject(BattleClock).now;

  /**
   * The template reads the record from this signal, so a changed date or name shows as soon as the
   * host passes a new record.
   */
  readonly competition = input.required<Competition>();

  /**
   * The pattern for both dates, so that start and end read alike. It goes to `qlvDate` as the
   * third argument, after a null, and asks for the day, the month by name, the year and the time
   * on a 24-hour clock.
   */
  protected readonly dateAndTime = 'Do MMMM YYYY, HH:mm';
}
