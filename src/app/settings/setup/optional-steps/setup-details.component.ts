/*
 * Collects the answers in signals and derives the rest from them: the month and year set how many
 * days are offered, and all three parts together give `dob`. The birthday buttons appear once a
 * gender is chosen. `submit` sends both answers and then fires `done`, whereas the skip buttons
 * fire it directly.
 */
import { Component, computed, inject, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { UserService } from '#app/core/domain/users/user.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { action } from '#app/kit/state/action';
import { SetupCoachComponent } from '#app/settings/setup/setup-coach.component';

/**
 * `upTo(3)` gives 1, 2, 3.
 */
const upTo = (length: number) => Array.from({ length }, (_, index) => index + 1);
/**
 * `Date` counts months from 0, so 4 becomes index 3, April. The day defaults to the 1st, which
 * exists in every month.
 */
const monthName = (month: number) => DateFactory.new(new Date(2000, month - 1)).format('MMMM');

/** Asks a pupil for gender and date of birth; both may be skipped. */
@Component({
  selector: 'qlv-setup-details',
  imports: [MatButton, SetupCoachComponent, TranslatePipe],
  template: `
    <qlv-setup-coach>
      <h1 class="bubble">{{ 'setupPage.whyQuestions' | translate }}</h1>
      <p class="bubble">{{ 'setupPage.maySkip' | translate }}</p>
      <p class="bubble">{{ 'setupPage.boyOrGirl' | translate }}</p>
      <div class="cluster">
        @if (!gender()) {
          <button matButton type="button" (click)="done.emit()">{{ 'setupPage.skip' | translate }}</button>
        }
        @for (choice of genders; track choice.value) {
          @let chosen = gender() === choice.value;
          <button
            type="button"
            [matButton]="chosen ? 'filled' : 'outlined'"
            [attr.aria-pressed]="chosen"
            (click)="gender.set(choice.value)"
          >
            {{ choice.label | translate }}
          </button>
        }
      </div>
      @if (gender()) {
        <p class="bubble">{{ 'setupPage.birthday' | translate }}</p>
        @for (part of parts(); track part.title) {
          <div class="paper stack" role="group" [attr.aria-label]="part.title | translate">
            <h2>{{ part.title | translate }}</h2>
            <div class="cluster">
              @for (value of part.values; track value) {
                @let chosen = part.chosen() === value;
                <button
                  type="button"
                  [matButton]="chosen ? 'filled' : 'outlined'"
                  [attr.aria-pressed]="chosen"
                  (click)="part.chosen.set(value)"
                >
                  {{ part.label(value) }}
                </button>
              }
            </div>
          </div>
        }
        <div class="cluster">
          <button matButton type="button" (click)="done.emit()">{{ 'setupPage.skip' | translate }}</button>
          <button matButton="filled" type="button" [disabled]="!dob() || submit.busy()" (click)="submit()">
            {{ 'COMMON.next' | translate }}
          </button>
        </div>
      }
    </qlv-setup-coach>
  `,
  styles: `
    :host {
      max-inline-size: 100%;
    }
  `,
})
export class SetupDetailsComponent {
  private readonly store = inject(AppStore);
  private readonly users = inject(UserService);

  /**
   * Fires after a save and also on a skip, which sends nothing, not even a gender already chosen.
   */
  readonly done = output();

  protected readonly genders = [
    { value: 'm', label: 'setupPage.boy' },
    { value: 'f', label: 'setupPage.girl' },
  ] as const;
  protected readonly gender = signal<'m' | 'f' | null>(null);

  private readonly thisYear = new Date().getFullYear();
  /** The chosen parts of the date, each 0 until it is chosen. January is 1. */
  private readonly day = signal(0);
  private readonly month = signal(0);
  private readonly year = signal(0);
  /**
   * Day 0 is the last day of the month before. For April, month 4 is the index of May, whose day 0
   * is 30 April, so 30. While no month is chosen, 0 leads to 31 December and all 31 days are
   * offered. Until a year is chosen, this year decides the length of February.
   */
  private readonly monthLength = computed(() => new Date(this.year() || this.thisYear, this.month(), 0).getDate());

  protected readonly parts = computed(() => [
    { title: 'setupPage.day', chosen: this.day, values: upTo(this.monthLength()), label: String },
    { title: 'setupPage.month', chosen: this.month, values: upTo(12), label: monthName },
    // The years in which somebody was born who was 1 to 18 years old when this year began.
    {
      title: 'setupPage.year',
      chosen: this.year,
      values: upTo(18).map((age) => this.thisYear - 1 - age),
      label: String,
    },
  ]);
  /** The date of birth as a text like "Mon Mar 04 2013"; null as long as it is no day that exists. */
  protected readonly dob = computed(() => {
    // A day chosen earlier stays set when a shorter month removes its button, as with 31 and then
    // April, so it is compared with the length again. Parts not yet chosen are 0 and fail the
    // check too.
    const exists = this.day() && this.month() && this.year() && this.day() <= this.monthLength();
    // A plain local date without time or zone, so no conversion to UTC can shift the birthday by a
    // day.
    return exists ? new Date(this.year(), this.month() - 1, this.day()).toDateString() : null;
  });

  protected readonly submit = action(async () => {
    // `done` has to wait for the answer: if the save throws, the line after it is not reached and
    // the step stays open.
    await answerOf(this.users.saveUser({ id: Number(this.store.user?.id), dob: this.dob(), gender: this.gender() }));
    this.done.emit();
  });
}
