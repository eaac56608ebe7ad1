/*
 * Shows the two rankings as toggle buttons and, if the event has filters, a button that opens them
 * in a dialog. Both ways end in the same output, which carries complete settings and not just the
 * changed part. The chosen ranking is read from the input, so the parent has to pass the new
 * settings back in. A ranking that the active kind has no score for is disabled but stays
 * focusable, so that the reason for a missing average can be read. The badge with the number of
 * filters is left out at 0.
 */
import { Component, DestroyRef, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import type { LeaderboardNameSettings, RankBy } from '#app/core/net/endpoints/tournament/viru2-records';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import type { Viru2LeaderboardFilter } from '#app/tournaments/data/leaderboard-records';
import type { Viru2LeaderboardKind } from '#app/tournaments/leaderboards/leaderboard-kinds';
import {
  type CustomFiltersDialogData,
  Viru2CustomFiltersDialogComponent,
} from './viru2-custom-filters-dialog.component';

/** Chooses between ranking by average and by total. On small screens it also has the button that opens the filters. */
@Component({
  selector: 'qlv-viru2-leaderboard-rankby-selector',
  imports: [DvIconComponent, MatButton, MatButtonToggleModule, ReasonDirective, TranslatePipe],
  template: `
    @let kind = activeLeaderboard();
    <h2>{{ 'viruBoards.rankBy' | translate }}</h2>
    <mat-button-toggle-group
      disabledInteractive
      hideSingleSelectionIndicator
      [attr.aria-label]="'viruBoards.rankBy' | translate"
      [value]="leaderboardSettings().rankBy"
      (change)="updateSettings($event.value)"
    >
      @for (ranking of rankings; track ranking.value) {
        @let reason =
          ranking.value === 'userAvg' && !kind.scores.userAvg
            ? ('viruBoards.averageNotAllowed' | translate: { kind: kind.name })
            : '';
        <mat-button-toggle [value]="ranking.value" [disabled]="!kind.scores[ranking.value]" [qlvReason]="reason">
          <span class="label">
            <dv-icon [fontIcon]="ranking.icon" [size]="20" />
            <span>
              {{ ranking.label | translate }} <span class="wide">{{ 'COMMON.score' | translate }}</span>
            </span>
          </span>
          <span class="sr-only">{{ reason }}</span>
        </mat-button-toggle>
      }
    </mat-button-toggle-group>
    @if (hasFilters()) {
      <button matButton="outlined" type="button" class="filters" (click)="openCustomFilters()">
        <span class="label">
          <dv-icon fontIcon="sort" [size]="20" />
          <span class="wide">{{ 'viruBoards.customFilters' | translate }}</span>
          @if (leaderboardSettings().activeFiltersCount; as count) {
            <span class="badge bg-accent-5">{{ count }}</span>
          }
        </span>
      </button>
    }
  `,
  styleUrl: './viru2-leaderboard-rankby-selector.component.scss',
})
export class Viru2LeaderboardRankbySelectorComponent {
  /**
   * Ends the wait for the dialog's result when this component goes away. An output must not emit
   * after its component has been destroyed, as Angular throws an error then.
   */
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialog = inject(DialogService);

  readonly viru = input.required<ViruEvent>();
  readonly activeLeaderboard = input.required<Viru2LeaderboardKind>();
  readonly leaderboardSettings = input.required<Viru2LeaderboardFilter>();
  readonly names = input.required<LeaderboardNameSettings>();
  readonly isUkSchool = input(false);
  /** Whether the event offers any filter. */
  readonly hasFilters = input(false);
  readonly settingsChanged = output<Viru2LeaderboardFilter>();

  /**
   * The order here is the order of the buttons. The values are also the keys into the kind's
   * scores, and as const keeps them as exact strings, so that the template can look them up with
   * their types checked.
   */
  protected readonly rankings = [
    { value: 'userAvg', icon: 'legend_toggle', label: 'viruBoards.average' },
    { value: 'total', icon: 'stacked_line_chart', label: 'viruBoards.total' },
  ] as const;

  protected updateSettings(rankBy: RankBy): void {
    // Copies the settings and replaces the ranking alone, so the filters and their count stay
    // valid without going through the filter rules.
    this.settingsChanged.emit({ ...this.leaderboardSettings(), rankBy });
  }

  protected openCustomFilters(): void {
    // Reads the inputs at the moment of the click. The dialog works on this snapshot, and its
    // result replaces the whole settings, including the ranking that was set when it opened.
    const data: CustomFiltersDialogData = {
      viru: this.viru(),
      activeLeaderboard: this.activeLeaderboard(),
      settings: this.leaderboardSettings(),
      names: this.names(),
      isUkSchool: this.isUkSchool(),
    };
    // Emits only if the dialog closes with settings. After a cancel or a click beside the dialog
    // there are none, and the leaderboard keeps what it had. If the viewer turns on one filter and
    // confirms, the parent gets the full settings with the new count.
    this.dialog
      .open(Viru2CustomFiltersDialogComponent, { data, width: '420px', maxWidth: '94vw' })
      .afterClosed()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((settings?: Viru2LeaderboardFilter) => settings && this.settingsChanged.emit(settings));
  }
}
