/*
 * Shows one of two result views in a dialog, depending on the data it was opened with. A band
 * battle goes to the view for competitions, anything else to the one for tournaments, and both
 * share the same heading. The kind of event and its colours are settled when the dialog is
 * created. What changes while it is open is the line about the end, which follows a ticking clock.
 */
import { Component, computed, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { BandBattle } from '#app/competitions/legacy/band-battle';
import { CompetitionResultsComponent } from '#app/competitions/legacy/competition-results.component';
import { DatePipe } from '#app/core/display/date.pipe';
import { tickingClock } from '#app/core/display/ticking-clock';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { eventColours } from './event-colours';
import type { RankedEvent } from './event-tables';
import { ViruCompetitionResultsComponent } from './viru-competition-results.component';

/** Shows the results of classes and pupils. The dialog's data is a tournament or a band battle. */
@Component({
  selector: 'qlv-band-of-the-week-dialog',
  imports: [
    CompetitionResultsComponent,
    DatePipe,
    DvIconComponent,
    MatDialogClose,
    MatDialogTitle,
    ScrollAreaDirective,
    TranslatePipe,
    ViruCompetitionResultsComponent,
  ],
  template: `
    <div class="head bg-9" [style]="colours">
      <div>
        <h2 matDialogTitle>
          @if (isCustom) {
            {{ competition.name }}
          } @else {
            <!-- The name of the classes' battles is the same in every language. -->
            {{ battle ? 'Vivovo vo vuz Udore' : ('bandOfTheWeekDialog.topOfTheVorls' | translate) }}
          }
        </h2>
        <p>{{ ending() | translate: { time: competition.end | qlvDate: 'relative' : null : null : now() } }}</p>
      </div>
      <button type="button" class="icon-button" matDialogClose [aria-label]="'COMMON.closeDialog' | translate">
        <dv-icon fontIcon="close" />
      </button>
    </div>
    <div class="body" qlvScrollArea>
      @if (battle) {
        <qlv-competition-results
          [competition]="battle"
          [showPupilResultsBtn]="true"
          [showOnlyMySchoolToggle]="false"
          [fullPageScroll]="true"
        />
      } @else {
        <qlv-viru-competition-results
          [viru]="competition"
          [showPupilResultsBtn]="true"
          [customComp]="isCustom"
          [showBorder]="!isCustom"
          [fullPageScroll]="true"
        />
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      block-size: calc(100dvh - 40px);
    }
    .head {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
      padding: var(--space-3) var(--page-gutter);
      border-block-end: 1px solid var(--rule);
    }
    .head h2 {
      padding: 0;
      color: inherit;
      font: 700 var(--text-xl) / 1.2 var(--font-display);
    }
    .head h2::before {
      content: none;
    }
    .body {
      position: relative;
      display: grid;
      flex: 1;
      overflow-y: auto;
    }
    @media (width < 600px) {
      :host {
        block-size: 100dvh;
      }
    }
  `,
})
export class BandOfTheWeekDialogComponent {
  /**
   * The heading reads the name and the end from this object for either kind of event, so both
   * kinds must have them.
   */
  protected readonly competition = inject<RankedEvent>(MAT_DIALOG_DATA);
  /**
   * The property `battleType` tells the two kinds apart. For a battle the same data is injected
   * again under its fuller type; otherwise the field is null, and the template uses that to choose
   * the view.
   */
  protected readonly battle = 'battleType' in this.competition ? inject<BandBattle>(MAT_DIALOG_DATA) : null;

  /**
   * A missing flag counts as false. A custom event shows its own name as the title, and its
   * results are drawn without a border.
   */
  protected readonly isCustom = !!this.competition.isCustomViru;
  /**
   * The event's colours give way to the accessibility theme. With null no inline styles are set,
   * so the classes of the heading decide how it looks. The field is computed once, so a theme
   * chosen later doesn't recolour an open dialog.
   */
  protected readonly colours =
    this.isCustom && !inject(AppStore).a11yTheme ? eventColours(this.competition.styles) : null;
  protected readonly now = tickingClock(15_000);
  /**
   * `end` is in seconds and the clock in milliseconds, hence the division. With an end of 1000, a
   * clock at 999,000 gives 999 and the event still "finishes"; at 1,000,000 both are equal and it
   * has "finished".
   */
  protected readonly ending = computed(() =>
    this.competition.end > this.now() / 1000 ? 'bandOfTheWeekDialog.finishes' : 'bandOfTheWeekDialog.finished',
  );
}
