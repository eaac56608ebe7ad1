/*
 * Offers staff four repair tools for battles, all drawn by one template from the list `tools`.
 * Each entry ties its fields to signals and its button to an action. An action reads ids from its
 * signal, stops with a message if there are none, calls the service and then empties its fields.
 * After a failure the text stays, so it can be sent again.
 */
import { Component, inject, signal, type WritableSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatSnackBar } from '@angular/material/snack-bar';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { failureText } from '#app/core/net/clients/server-text';
import { CardComponent } from '#app/kit/cards/card.component';
import { betweenIds } from '#app/kit/fields/between-ids';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { action, type Action } from '#app/kit/state/action';
import { alertedAction } from '#app/staff/shown/alerted-action';
import { injectOpenOutcomeText } from '#app/staff/shown/open-outcome';
import { SubmitRowComponent } from '#app/staff/shown/submit-row.component';

const noIds = 'No valid IDs found. Please enter comma-separated numbers.';

/** Reads a list of ids. Repetitions stay; what doesn't begin with a number is left out. */
const idsIn = (text: string): number[] =>
  text
    .split(betweenIds)
    .map((piece) => Number.parseInt(piece, 10))
    .filter((id) => !Number.isNaN(id));

/**
 * Wraps the work of the tools that use alerts. The text that `failureText` finds in a failure
 * comes first, the general sentence when it gives none.
 */
const repair = (work: () => Promise<unknown>) =>
  alertedAction(work, (failure) => failureText(failure) ?? 'That did not work. Please try again.');

/**
 * The signal is shared with the action that reads it: the template writes what is typed into
 * `text`, and the action clears it there. Labels must differ within a tool, as they serve as the
 * input's name and as the key of the loop.
 */
interface Field {
  label: string;
  text: WritableSignal<string>;
  hint?: string;
}

/**
 * The title is the key of the loop over the tools, so it must be unique. While `run` is busy, the
 * tool's fields are disabled.
 */
interface Tool {
  title: string;
  fields: readonly Field[];
  button: string;
  warn?: boolean;
  run: Action;
}

/** Repairs battles, which staff name by their ids. */
@Component({
  selector: 'qlv-admin-battles',
  imports: [CardComponent, CenterPageComponent, FormsModule, MatInputModule, SubmitRowComponent],
  template: `
    <qlv-center-page align="left" [pad]="true">
      @for (tool of tools; track tool.title) {
        <qlv-card [cardTitle]="tool.title" [margin]="false">
          <form class="stack" (ngSubmit)="tool.run()">
            @for (field of tool.fields; track field.label) {
              <mat-form-field subscriptSizing="dynamic">
                <mat-label>{{ field.label }}</mat-label>
                <input
                  matInput
                  autocomplete="off"
                  [disabled]="tool.run.busy()"
                  [name]="field.label"
                  [ngModel]="field.text()"
                  (ngModelChange)="field.text.set($event)"
                />
                @if (field.hint) {
                  <mat-hint>{{ field.hint }}</mat-hint>
                }
              </mat-form-field>
            }
            <qlv-submit-row [busy]="tool.run.busy()" [disabled]="!isFilled(tool)" [warn]="!!tool.warn">{{
              tool.button
            }}</qlv-submit-row>
          </form>
        </qlv-card>
      }
    </qlv-center-page>
  `,
})
export class AdminBattlesComponent {
  private readonly competitionApi = inject(CompetitionApi);
  private readonly adminApi = inject(AdminApi);
  private readonly snackBar = inject(MatSnackBar);
  private readonly openOutcomeText = injectOpenOutcomeText();

  protected readonly bulkUpdateName = signal('');
  protected readonly bulkUpdateIds = signal('');
  protected readonly rebuildScoresIds = signal('');
  protected readonly cacheScoresIds = signal('');
  protected readonly fixDstIds = signal('');

  protected readonly bulkUpdateNames = repair(async () => {
    const name = this.bulkUpdateName().trim();
    // Spaces alone get past `isFilled`, so both texts are trimmed and tested again here. Returning
    // early ends the action without a call to the service and keeps what was typed.
    if (!name || !this.bulkUpdateIds().trim()) return alert('Please fill in both fields');
    const ids = idsIn(this.bulkUpdateIds());
    if (!ids.length) return alert(noIds);
    await this.competitionApi.bulkUpdateNames(ids, name);
    // Counts the ids as sent, so an id entered twice counts twice.
    alert(`Successfully updated names for ${ids.length} battle(s)`);
    // Clearing comes after the call, so a failure skips it. Nothing newly typed is lost, since the
    // fields are disabled while the action runs.
    this.bulkUpdateName.set('');
    this.bulkUpdateIds.set('');
  });

  protected readonly rebuildCompetitionScores = repair(async () => {
    const ids = competitionIds(this.rebuildScoresIds());
    // `competitionIds` has already told the user why there is nothing to do.
    if (!ids) return;
    await this.competitionApi.rebuildCompetitionScores(ids);
    alert(`Successfully rebuilt scores for ${ids.length} competition(s)`);
    this.rebuildScoresIds.set('');
  });

  protected readonly cacheCompetitionScores = repair(async () => {
    const ids = competitionIds(this.cacheScoresIds());
    if (!ids) return;
    // The length is that of the service's answer, not of the list sent, so the message can name a
    // different number of instances than of competitions.
    const { length } = await this.adminApi.cacheCompetitionScores(ids);
    alert(`Successfully cached group scores for ${ids.length} competition(s) (${length} instances)`);
    this.cacheScoresIds.set('');
  });

  /**
   * Repairs recurring battles whose times are off after a change of clocks, to or from daylight saving time (DST). It
   * says in a snack bar what came of it, where the other tools use alerts.
   */
  protected readonly fixDstExceptionEntities = action(
    async () => {
      // Does its own checks instead of calling `competitionIds`, which would raise an alert.
      if (!this.fixDstIds().trim()) return this.say('Please enter parent competition IDs');
      const ids = idsIn(this.fixDstIds());
      if (!ids.length) return this.say(noIds);
      try {
        const { fixed, skipped, errors } = await this.adminApi.fixDstExceptionEntities(ids);
        this.say(`Done. Fixed: ${fixed}, Skipped: ${skipped}, Errors: ${errors}`, 8000);
        this.fixDstIds.set('');
      } catch (failure) {
        // The first text that isn't null or undefined wins, with the fixed sentence as the last
        // resort.
        this.say(this.openOutcomeText(failure) ?? failureText(failure) ?? 'Failed to fix DST entities');
        // Thrown on after the message, so that the surrounding action learns of the failure too.
        throw failure;
      }
    },
    { inline: 'only' },
  );

  /**
   * Must stay below the signals and actions: fields of a class are set from top to bottom, and an
   * entry made earlier would hold undefined in their place.
   */
  protected readonly tools: readonly Tool[] = [
    {
      title: 'Bulk Update Battle Names (new system)',
      fields: [{ label: 'New Name', text: this.bulkUpdateName }, idField('Battle', this.bulkUpdateIds)],
      button: 'Update Names',
      run: this.bulkUpdateNames,
    },
    {
      title: 'Rebuild Battle Scores (new system)',
      fields: [idField('Competition', this.rebuildScoresIds)],
      button: 'Rebuild Scores',
      warn: true,
      run: this.rebuildCompetitionScores,
    },
    {
      title: 'Cache Group Scores for Competition',
      fields: [idField('Competition', this.cacheScoresIds)],
      button: 'Cache Group Scores',
      run: this.cacheCompetitionScores,
    },
    {
      title: 'Fix DST Exception Entities',
      fields: [idField('Parent Competition', this.fixDstIds, 'Recurring parent IDs to fix shifted exception entities')],
      button: 'Fix DST Entities',
      warn: true,
      run: this.fixDstExceptionEntities,
    },
  ];

  /**
   * Tests for any text at all, so a single space enables the button. Whether there are ids in it
   * is found out when the action runs.
   */
  protected isFilled({ fields }: Tool): boolean {
    return fields.every(({ text }) => text());
  }

  private say(text: string, duration = 5000): void {
    this.snackBar.open(text, 'OK', { duration });
  }
}

/** Reads the ids of battles. If there are none, it tells the user and gives null. */
function competitionIds(text: string): number[] | null {
  const ids = idsIn(text);
  if (ids.length) return ids;
  // Text without a number, such as "abc", gets the message about invalid ids; a blank one gets the
  // request to enter some.
  alert(text.trim() ? noIds : 'Please enter competition IDs');
  return null;
}

/**
 * May stand below the class that uses it, because `tools` is filled when a component is created,
 * after the whole module has run.
 */
const idField = (of: string, text: WritableSignal<string>, hint = 'Example: 123,456,789'): Field => ({
  label: `${of} IDs (comma separated)`,
  text,
  hint,
});
