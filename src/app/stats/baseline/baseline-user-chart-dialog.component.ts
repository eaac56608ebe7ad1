/*
 * Fetches the gigs of the pupil it was opened for and shows them as a chart beside a list of
 * scores. The pupil comes from the dialog data, and the gigs go through qlv-loaded to the
 * template. Without gigs, only a different heading and the pupil's name appear. On narrow screens
 * the list is hidden by style alone, so it is still rendered.
 */
import { Component, inject, resource } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { type BaselinePupilRow, BaselineService } from '#app/game/stats/baseline.service';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { BaselineChartComponent } from '#app/play/modes/gig/baseline-chart.component';
import { BaselineScoresComponent } from '#app/play/modes/gig/baseline-scores.component';

/** Shows a chart of one pupil's gigs. */
@Component({
  selector: 'qlv-baseline-user-chart-dialog',
  imports: [BaselineChartComponent, BaselineScoresComponent, DialogComponent, Loaded, TranslatePipe],
  template: `
    <qlv-dialog [title]="'PLAY.gigReport.baseline' | translate" [actions]="false">
      <qlv-loaded>
        <ng-template let-gigs [of]="gigs">
          <h3>{{ (gigs.length ? 'PLAY.gigReport.pastGigs' : 'PLAY.gigReport.noGigs') | translate }}</h3>
          <p class="text-dim">{{ user.first_name }} {{ user.last_name }}</p>
          @if (gigs.length) {
            <div class="gigs">
              <qlv-baseline-chart height="55vh" [games]="gigs" />
              <qlv-baseline-scores [gigs]="gigs" />
            </div>
          }
        </ng-template>
      </qlv-loaded>
    </qlv-dialog>
  `,
  styles: `
    qlv-loaded {
      display: block;
      min-block-size: 450px;
    }
    h3,
    p {
      margin: 0;
    }
    .gigs {
      display: grid;
      grid-template-columns: minmax(0, 3fr) minmax(0, 2fr);
      gap: var(--space-5);
    }
    qlv-baseline-chart {
      block-size: max(55vh, 301px);
    }
    @media (width < 600px) {
      .gigs {
        grid-template-columns: minmax(0, 1fr);
      }
      qlv-baseline-scores {
        display: none;
      }
    }
  `,
})
export class BaselineUserChartDialogComponent {
  private readonly baseline = inject(BaselineService);
  /**
   * Read once at construction, so the opener must pass an object with a user property. It is a
   * plain value: one dialog stays with one pupil.
   */
  protected readonly user = inject<{ user: BaselinePupilRow }>(MAT_DIALOG_DATA).user;

  /**
   * There are no params, so the load starts by itself when the dialog is created and doesn't
   * follow any signal. Opening the dialog again creates a new component and asks the service
   * again.
   */
  protected readonly gigs = resource({ loader: () => this.baseline.getBaselineGames(this.user.id) });
}
