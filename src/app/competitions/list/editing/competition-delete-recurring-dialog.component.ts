/*
 * Lets the user choose how much of a series to delete, shows how many battles that concerns, and
 * deletes them. The radio group sets `scope`; from it and the battles that the series still has,
 * `chosen` derives the count, the warning and what the button hands to `confirm`. That same choice
 * picks the call and makes up the closing result, so the number shown is the number reported.
 * BattleEditingService uses the scope to filter its lists and the count for its message.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import { saveAndClose } from '#app/competitions/dialogs/save-and-close';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import { listedSeries } from '#app/competitions/writing/listed-series';
import { unlessGone } from '#app/competitions/writing/unless-gone';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { serverClock } from '#app/core/state/server-clock';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvRadioGroupComponent } from '#app/kit/dv/inputs/dv-radio-group.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { InPlayWarningComponent } from './in-play-warning.component';
import { type DeleteScope, type SeriesDeletion, seriesDeletions } from './series-deletion';

/**
 * The method of CompetitionService that carries out each scope. `as const` keeps the names as
 * literal types, without which they could not index the service as methods.
 */
const calls = { current: 'deleteRecurringInstance', upcoming: 'deleteCurrentAndUpcoming', all: 'deleteAll' } as const;

/** Deletes battles of a series. Closes with their number, and which ones they are, once they are deleted. */
@Component({
  selector: 'qlv-competition-delete-recurring-dialog',
  imports: [
    CompetitionsDialogComponent,
    DvButtonComponent,
    DvRadioGroupComponent,
    InPlayWarningComponent,
    TranslateHtmlPipe,
    TranslatePipe,
  ],
  template: `
    @let choice = chosen();
    <qlv-competitions-dialog
      [title]="'competition.deleteRecurringBattle' | translate"
      [actions]="true"
      [hideCloseBtn]="confirm.busy()"
    >
      @let question = 'competition.deleteRecurring' | translate;
      <div class="stack">
        <h3>{{ question }}</h3>
        <dv-radio-group direction="column" [ariaLabel]="question" [options]="options" [(value)]="scope" />
        <div class="stack" aria-live="polite">
          @if (choice) {
            @if (choice.warning) {
              <qlv-in-play-warning>{{ choice.warning | translate }}</qlv-in-play-warning>
            }
            @let consequence = choice.scope === 'current' ? 'competition.deleteSingleBold' : 'competition.deleteAll';
            <p [innerHTML]="consequence | translateHtml: { count: choice.count }"></p>
          }
        </div>
      </div>
      @if (choice) {
        <b actions>{{ 'deleteRecurringBattle.battlesWillBeDeleted' | translate: { count: choice.count } }}</b>
      }
      <div actions class="cluster">
        <dv-button
          variant="secondary"
          [text]="'competition.noCancel' | translate"
          [disabled]="confirm.busy()"
          (onClick)="dialog.close()"
        />
        <dv-button
          [text]="'competition.yesDelete' | translate"
          [disabled]="!choice"
          [loading]="confirm.busy() || series.isLoading()"
          (onClick)="choice && confirm(choice)"
        />
      </div>
    </qlv-competitions-dialog>
  `,
  styles: `
    h3 {
      font: 700 var(--text-md) / 1.4 var(--font-text);
    }
    b[actions] {
      margin-inline-end: auto;
    }
  `,
})
export class CompetitionDeleteRecurringDialogComponent {
  protected readonly dialog =
    inject<MatDialogRef<CompetitionDeleteRecurringDialogComponent, Pick<SeriesDeletion, 'count' | 'scope'>>>(
      MatDialogRef,
    );
  private readonly battle = inject<Competition>(MAT_DIALOG_DATA);
  private readonly competitionService = inject(CompetitionService);
  private readonly translate = inject(TranslateService);

  /**
   * Read once, so that `options` and `chosen` judge by the same moment. If the battle began while
   * the dialog was open and the time were read anew, "all" would still be on offer, but `chosen`
   * would no longer find it.
   */
  private readonly now = serverClock.now();
  /**
   * Labels don't depend on the battles still listed, so the options are there before any are
   * loaded. While this battle is in play there are two of them, without "all".
   */
  protected readonly options = seriesDeletions(this.battle, this.now).map(({ scope, label }) => ({
    value: scope,
    label: this.translate.instant(label) as string,
  }));
  /**
   * Nothing is preselected: until the user chooses, `chosen` finds no match and the delete button
   * is disabled.
   */
  protected readonly scope = signal<DeleteScope | undefined>(undefined);
  /**
   * The function is true just for the two scopes that can span several battles; the count of
   * "current" is 1 whatever the series still has. A battle without a parent's start is itself
   * taken as the first.
   */
  protected readonly series = listedSeries(
    this.battle.id,
    this.battle.parentStartTs ?? this.battle.startTs,
    () => this.scope() === 'upcoming' || this.scope() === 'all',
  );
  /**
   * The chosen deletion. Undefined while the battles are being counted; if counting fails, the series' dates give the
   * number.
   */
  protected readonly chosen = computed(() => {
    if (this.series.isLoading()) return undefined;
    const listed = this.series.hasValue() ? this.series.value() : undefined;
    // With ten weekly battles, "upcoming" from the fourth gives 7 by the dates, but 3 if only
    // those of weeks 1, 3, 4, 5 and 10 are left.
    return seriesDeletions(this.battle, this.now, listed).find(({ scope }) => scope === this.scope());
  });

  /**
   * The first function deletes, the second turns the same choice into the closing result, without
   * the label and the warning.
   */
  protected readonly confirm = saveAndClose(
    ({ scope }: SeriesDeletion) => {
      const deletion = this.competitionService[calls[scope]](this.battle.id, this.battle);
      // A single battle that is gone already counts as deleted. In a series, others may still be left.
      return scope === 'current' ? unlessGone(deletion) : deletion;
    },
    ({ count, scope }) => ({ count, scope }),
  );
}
