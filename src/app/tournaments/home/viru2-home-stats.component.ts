/*
 * Loads an event's figures by its id and lays them out as tiles. The tiles stand there from the
 * start, with a dash for each figure still unknown, so the page keeps its shape while loading. If
 * the load fails, the error appears below the dashes, and figures marked as `disabled` give way to
 * a notice.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { LocaleService } from '#app/kit/pipes/locale.service';
import { Loaded } from '#app/kit/state/loaded.component';
import { Viru2Service } from '#app/tournaments/data/viru2.service';
import { TrafficNoticeComponent } from '#app/tournaments/layout/traffic-notice.component';

/**
 * Each pair holds a field of the loaded figures and the key of its label, in the order of the
 * tiles. `as const` keeps the field names literal for the lookup in `tiles`.
 */
const labels = [
  ['orgCount', 'competition.schools'],
  ['classCount', 'competition.classes'],
  ['userCount', 'competition.students'],
  ['userTotal', 'competition.correctAnswers'],
  ['maxScore', 'competition.topScore'],
  ['userAvg', 'competition.avgStudentScore'],
] as const;

/** Shows the main figures of an event. */
@Component({
  selector: 'qlv-viru2-home-stats',
  imports: [Loaded, TrafficNoticeComponent, TranslatePipe],
  template: `
    @if (figures()?.disabled) {
      <qlv-traffic-notice>{{ 'competition.statsBeingUpdated' | translate }}</qlv-traffic-notice>
    } @else {
      <dl [attr.aria-busy]="stats.isLoading()">
        @for (tile of tiles(); track tile.label) {
          <div class="paper">
            <dt class="text-dim">{{ tile.label | translate }}</dt>
            <dd class="color-5">{{ tile.figure }}</dd>
          </div>
        }
      </dl>
      @if (stats.status() === 'error') {
        <qlv-loaded><ng-template [of]="stats" /></qlv-loaded>
      }
    }
  `,
  styles: `
    dl {
      /* Of the largest letters, a long figure needs half the width. */
      --tile: min(8.5rem, 100%);

      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(max(45%, var(--tile)), 1fr));
      gap: var(--space-3);
      margin: 0;

      @media (width >= 640px) {
        grid-template-columns: repeat(auto-fit, minmax(max(30%, var(--tile)), 1fr));
      }
    }
    .paper {
      display: flex;
      flex-direction: column-reverse;
      justify-content: start;
      padding: var(--space-4) var(--space-2);
      text-align: center;
    }
    dd {
      margin: 0;
      font: 800 clamp(var(--text-lg), 5vw, var(--text-2xl)) / 1.3 var(--font-display);
    }
  `,
})
export class Viru2HomeStatsComponent {
  private readonly locale = inject(LocaleService);
  private readonly viru2Service = inject(Viru2Service);

  readonly viru = input.required<ViruEvent>();

  /**
   * Only the id counts as a parameter, so a new event object with the same id doesn't load the
   * figures again.
   */
  protected readonly stats = resource({
    params: computed(() => this.viru().id),
    loader: ({ params }) => this.viru2Service.stats(params),
  });
  /**
   * The guard turns a pending or failed load into undefined, since reading a failed resource can
   * throw.
   */
  protected readonly figures = computed(() => (this.stats.hasValue() ? this.stats.value() : undefined));
  protected readonly tiles = computed(() =>
    labels.map(([field, label]) => {
      // `== null` covers both null and undefined, so a real 0 is still shown as a figure and not
      // as a dash.
      const value = this.figures()?.[field];
      return { label, figure: value == null ? '-' : this.locale.format(Number(value)) };
    }),
  );
}
