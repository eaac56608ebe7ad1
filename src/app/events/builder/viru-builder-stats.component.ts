/*
 * Fetches the usage figures of one event and lists them in a small table. The event comes in as an
 * input, a computed id decides whether there is anything to ask for, and the resource loads
 * whenever that id changes. The same id also decides whether the panel is drawn at all.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { ViruState } from '#app/core/net/endpoints/tournament/viru-records';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { Loaded } from '#app/kit/state/loaded.component';
import type { BuilderEvent } from './form/event-form';

/** Shows how much an event is used. For a draft it shows nothing. */
@Component({
  selector: 'viru-builder-stats',
  imports: [Loaded],
  template: `
    @if (viruId()) {
      <div class="paper">
        <strong>Stats</strong> - ViruId: {{ viruId() }}
        <qlv-loaded [small]="true">
          <ng-template let-stats [of]="viruStats">
            <table>
              <caption>
                Viru Group:
                {{
                  viru().viru_group
                }}
              </caption>
              @for (row of stats; track $index) {
                <tr>
                  <th scope="row">{{ row.name }}</th>
                  <td>{{ row.stat }}</td>
                </tr>
              }
            </table>
          </ng-template>
        </qlv-loaded>
      </div>
    }
  `,
  styles: `
    .paper {
      min-inline-size: 13rem;
      margin: var(--space-3);
      padding: var(--space-3);
      font-size: var(--text-sm);
    }
    table {
      inline-size: 100%;
      border-collapse: collapse;
    }
    caption,
    th {
      padding: 0;
      font-weight: inherit;
      text-align: var(--line-start);
    }
    td {
      padding: 0;
      text-align: var(--line-end);
    }
  `,
})
export class ViruBuilderStatsComponent {
  private readonly api = inject(ViruApi);

  readonly viru = input.required<BuilderEvent>();

  /**
   * Both a draft and an event without an id end as undefined: an open event with id 7 gives 7, the
   * same event as a draft gives undefined. A new record with the same id leaves this value as it
   * was, so it causes no new request.
   */
  protected readonly viruId = computed(() => (this.viru().state !== ViruState.Dev && this.viru().id) || undefined);
  /**
   * A resource stays idle while its params are undefined, so no request goes out for a draft.
   */
  protected readonly viruStats = resource({
    params: this.viruId,
    loader: ({ params }) => answerOf(this.api.customCompetitionUsageStats(params)),
  });
}
