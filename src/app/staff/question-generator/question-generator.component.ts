/*
 * Generates sample questions on request, either from a pupil's heatmap or from the soundcheck
 * generator. A submit clears the old result, locks the form, fetches or generates the questions
 * and unlocks the form again. The Garage path first finds the user, then takes the newest heatmap
 * and picks the weakest facts from the chosen tables. Problems that staff can understand are
 * thrown as their own error class, whose message is shown word for word; other failures keep the
 * text that the action gives them.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import type { PupilRecord } from '#app/core/domain/users/pupil-record';
import { UserService } from '#app/core/domain/users/user.service';
import { answerOf, isUnjudged } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { SoundcheckQuestionGeneratorService } from '#app/game/engine/questions/soundcheck-question-generator.service';
import { StatsService } from '#app/game/stats/stats.service';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { CardComponent } from '#app/kit/cards/card.component';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { action } from '#app/kit/state/action';
import { SubmitRowComponent } from '#app/staff/shown/submit-row.component';
import { type GeneratedFact, QuestionGeneratorResultsComponent } from './question-generator-results.component';
import { weakFacts } from './weak-facts';

/** An error whose message tells staff why no questions were generated. */
class NothingGenerated extends Error {}

const invalidUser = 'User id is not valid';

/** Shows which questions a game would ask a pupil. For the Garage these are the pupil's weakest. */
@Component({
  selector: 'qlv-question-generator',
  imports: [
    CardComponent,
    CenterPageComponent,
    MatButton,
    MatCheckbox,
    MatInputModule,
    MatSelectModule,
    QuestionGeneratorResultsComponent,
    ReactiveFormsModule,
    SubmitRowComponent,
  ],
  templateUrl: './question-generator.component.html',
  styles: `
    .tables {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(64px, 1fr));
      margin: 0;
      padding: 0;
      border: 0;
    }
  `,
})
export class QuestionGeneratorComponent {
  private readonly store = inject(AppStore);
  private readonly users = inject(UserService);
  private readonly stats = inject(StatsService);
  private readonly userStats = inject(UserStatsService);
  private readonly soundcheck = inject(SoundcheckQuestionGeneratorService);

  protected readonly tables = [
    [2, 3, 4, 5, 6, 7, 8, 9, 10, 11],
    [12, 13, 14, 15, 16, 17, 18, 19, 20, 25],
    [30, 40, 50, 60, 70, 80, 90, 100, 110, 120],
  ];
  /**
   * Left empty, it means the tables scheduled for the pupil, not that there are none.
   */
  protected readonly selectedTables = signal<readonly number[]>([]);
  protected readonly form = inject(NonNullableFormBuilder).group({
    type: ['garage', Validators.required],
    userId: ['', Validators.required],
    factsToTest: [6],
  });
  /** The questions on the screen. Without a pupil they are for anybody. */
  protected readonly generated = signal<{ user?: PupilRecord; facts: readonly GeneratedFact[] } | null>(null);

  protected readonly submit = action(
    async () => {
      // The raw value includes disabled controls, so the user id is present as text even when its
      // field is off.
      const { type, userId, factsToTest } = this.form.getRawValue();
      // The old questions go first, or they would stand beside the heatmap of another pupil.
      this.generated.set(null);
      this.form.disable();
      try {
        // Only the Garage path waits for the service. The soundcheck gives pairs of numbers, which
        // are all shown as multiplications, without a pupil and so without a heatmap.
        this.generated.set(
          type === 'garage'
            ? await this.generateLowestFactGarageQuestions(Number(userId), factsToTest)
            : { facts: this.soundcheck.generate().map(({ left, right }) => ({ left, right, operator: '*' })) },
        );
      } finally {
        // Enabling the form enables every control in it, so the user id must be switched off again
        // for the types that don't use it. Left on and empty, its required rule would make the
        // form invalid.
        this.form.enable();
        if (type !== 'garage') this.form.controls.userId.disable();
      }
    },
    { inline: 'only' },
  );
  /**
   * Undefined as long as there is no failure.
   */
  protected readonly error = computed(() => {
    const failure = this.submit.failure();
    return failure?.error instanceof NothingGenerated ? failure.error.message : failure?.text;
  });

  /**
   * Empties the user id on each change of type. A disabled control takes no part in validation, so
   * the other types can be submitted without an id.
   */
  protected selectionChange(type: string): void {
    const { userId } = this.form.controls;
    userId.reset();
    if (type === 'garage') userId.enable();
    else userId.disable();
  }

  /**
   * Without a signed-in user the field becomes empty, which its required rule rejects.
   */
  protected chooseSelf(): void {
    this.form.controls.userId.setValue(String(this.store.user?.id ?? ''));
  }

  /**
   * Takes the table out before adding it, so it can't occur twice. With 2 and 5 chosen, choosing 2
   * again gives 5, 2, and dropping it gives 5.
   */
  protected selected(table: number, isChosen: boolean): void {
    this.selectedTables.update((tables) => [...tables.filter((each) => each !== table), ...(isChosen ? [table] : [])]);
  }

  private async generateLowestFactGarageQuestions(userId: number, factsCount: number) {
    const user = await this.findUser(userId);
    const history = this.stats.buildHeatmapHistory(await this.userStats.getHeatmapHistory(user.id));
    // The last entry is taken as the newest; an empty history has none, and the request ends with
    // a message of its own.
    const newest = history.at(-1);
    if (!newest) throw new NothingGenerated('This user has no heatmap history');
    // Tables ticked by staff replace the pupil's schedule entirely; the two are never mixed.
    const tables = this.selectedTables().length ? this.selectedTables() : this.scheduledTables(user);
    return { user, facts: weakFacts(newest.raw, tables, factsCount) };
  }

  /**
   * Returns a user that has an id, or throws. An answer without one ends in the message about a
   * wrong id, as does a refusal such as the status "userNotFound", which isn't a number and so is
   * never 500 or more. A status of 500 says nothing about the id, so that failure is passed on
   * unchanged.
   */
  private async findUser(userId: number): Promise<PupilRecord> {
    try {
      const user = await answerOf(this.users.getUserDetail$(userId));
      if (user?.id) return user;
    } catch (failure) {
      // Any other failure is the service's answer that there is no such user.
      if (isUnjudged(failure) || Number((failure as { status?: unknown }).status) >= 500) throw failure;
    }
    throw new NothingGenerated(invalidUser);
  }

  /** The tables that the pupil is practising in the Garage now. */
  private scheduledTables(user: PupilRecord): readonly number[] {
    // For staff looking at themselves the store already holds the schedule. Both ids are made
    // numbers, so 7 and "7" match; a missing id becomes NaN, which equals nothing.
    if (Number(user.id) === Number(this.store.user?.id)) return this.store.userStats.scheduledTables ?? [];
    // Prefers the maths band and otherwise takes the first. A pupil without bands leaves the
    // tables undefined.
    const band = user.bands?.find(({ band_type }) => band_type === 'maths') ?? user.bands?.at(0);
    return this.userStats.scheduledTables(band?.tables);
  }
}
