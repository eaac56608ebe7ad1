/*
 * Splits the given classes into two groups and renders an expansion panel for each class. One
 * switch above the groups decides for all panels whether they show dates or scores. Without
 * classes, a message takes the place of the switch and the groups.
 */
import { Component, computed, input, signal } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import type { BaselineBand } from '#app/game/stats/game.api';
import { BaselineBandPanelComponent } from './baseline-band-panel.component';

/** Lists the classes, the teacher's favourites first. Each opens and shows the scores of its pupils. */
@Component({
  selector: 'qlv-baseline-scores-bands',
  imports: [BaselineBandPanelComponent, MatExpansionModule, MatSlideToggle, TranslatePipe],
  template: `
    @if (bands().length) {
      <mat-slide-toggle [checked]="showDates()" (change)="showDates.set($event.checked)">{{
        'PLAY.gigReport.showDates' | translate
      }}</mat-slide-toggle>
      @for (group of groups(); track group.heading) {
        <h2>{{ group.heading | translate }}</h2>
        @if (group.bands.length) {
          <mat-accordion displayMode="flat">
            @for (band of group.bands; track band.id) {
              <qlv-baseline-band-panel [band]="band" [showDates]="showDates()" />
            }
          </mat-accordion>
        }
      }
    } @else {
      <p>{{ 'PLAY.gigReport.noBands' | translate }}</p>
    }
  `,
  styles: `
    mat-slide-toggle {
      justify-self: end;
    }
    h2 {
      margin: 0;
      font-size: var(--text-lg);
    }
    mat-accordion {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-2);
    }
  `,
  host: { class: 'stack' },
})
export class BaselineScoresBandsComponent {
  readonly bands = input.required<readonly BaselineBand[]>();

  /**
   * Kept here and not in the panels, so the choice also holds for panels that are opened later.
   */
  protected readonly showDates = signal(false);
  /**
   * Each class lands in exactly one group and keeps its order from the input: one favourite among
   * three classes gives groups of 1 and 2. A group without classes still shows its heading. The
   * template tracks groups by heading, so the two keys must differ.
   */
  protected readonly groups = computed(() => [
    { heading: 'PLAY.gigReport.favourites', bands: this.bands().filter(({ favourite }) => favourite) },
    { heading: 'PLAY.gigReport.others', bands: this.bands().filter(({ favourite }) => !favourite) },
  ]);
}
