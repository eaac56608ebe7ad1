import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { Loaded } from '#app/kit/state/loaded.component';
import { firstNameOf, type StatsUser } from '#app/stats/user/stats-user';
import { evaluateGig, type GigAnswer, type GigTableResult, tableToPractise } from './gig-evaluation';
import { GigResultsService } from './gig-results.service';

/** Shows one gig, level by level, with every answer. It also names the table that the pupil should practise. */
@Component({
  selector: 'qlv-gig-results-breakdown',
  imports: [DvIconComponent, FigurePipe, Loaded, MatTooltip, TranslatePipe],
  templateUrl: './gig-results-breakdown.component.html',
  styleUrls: ['./gig-table.scss', './gig-results-breakdown.component.scss'],
})
export class GigResultsBreakdownComponent {
  private readonly results = inject(GigResultsService);

  readonly gig = input.required<{ gameId?: number; id?: number }>();
  /** The answers, if the host has them. Otherwise they are loaded. No host passes them yet. */
  readonly answers = input<readonly GigAnswer[]>();
  readonly user = input.required<StatsUser>();

  protected readonly firstName = computed(() => firstNameOf(this.user()));
  /** The result of each level. Null if the service no longer has the answers. */
  protected readonly breakdown = resource({
    params: () => ({ gameId: Number(this.gig().gameId ?? this.gig().id), given: this.answers() }),
    loader: async ({ params }) => {
      const answers = params.given ?? (await this.results.answers(params.gameId));
      if (!answers.length) return null;
      const levels = evaluateGig(answers, await this.results.orgLevels());
      return { levels, toPractise: tableToPractise(levels) };
    },
  });

  /** The table whose answers are shown. */
  protected readonly expanded = signal<number | null>(null);

  protected toggle({ table, answers }: GigTableResult): void {
    if (answers.length) this.expanded.update((open) => (open === table ? null : table));
  }
}
