import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, resource } from '@angular/core';
import type { ParamMap } from '@angular/router';
import { hidesResultsFrom, listStatuses, pageOrLast } from '#app/competitions/battle-rules';
import { CompetitionsComponent } from '#app/competitions/list/competitions.component';
import { listedBattles, pageCount } from '#app/competitions/list/listed-battles';
import { statusCodes, StatusFilterComponent, statusWordOf } from '#app/competitions/list/status-filter.component';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import type { ViruStatus } from '#app/core/net/endpoints/tournament/viru-records';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { DvPaginationComponent } from '#app/kit/dv/dv-pagination.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';

interface Choice {
  /** Missing before the first choice: the first list that has a battle is then shown. */
  status?: ViruStatus;
  /** The number of the page, from 1. */
  page: number;
  /** A battle that a link leads to. Its start is in milliseconds. */
  open?: Pick<Competition, 'id' | 'startTs'>;
}

/** The battles that the player takes part in, by status and by pages. */
@Component({
  selector: 'qlv-pupil-battles',
  imports: [CompetitionsComponent, DvPaginationComponent, Loaded, NgTemplateOutlet, StatusFilterComponent],
  template: `
    <qlv-status-filter [status]="status()" (chosen)="chooseStatus($event)" />
    <ng-container *ngTemplateOutlet="pager" />
    <qlv-loaded>
      <ng-template [of]="battles" let-battles>
        <qlv-competitions
          [(competitions)]="listed"
          [filter]="{ status: statusCodes[battles.status] }"
          [autoScrollToId]="choice().open?.id ?? null"
        />
      </ng-template>
    </qlv-loaded>
    <ng-container *ngTemplateOutlet="battles.hasValue() ? pager : null; context: { below: true }" />

    <ng-template #pager let-below="below">
      @if (pages() > 1) {
        <dv-pagination
          [repeated]="!!below"
          [selectedIndex]="selectedPage()"
          [totalPages]="pages()"
          [visiblePageCount]="store.isPhoneView ? 0 : 1"
          (selectedIndexChange)="choice.set({ status: status(), page: $event })"
        />
      }
    </ng-template>
  `,
  styles: `
    dv-pagination {
      justify-self: center;
    }
  `,
  host: { class: 'stack' },
})
export class PupilBattlesComponent {
  protected readonly store = inject(AppStore);
  private readonly api = inject(CompetitionApi);

  /** The query of the address. Its `filter`, `open` and `openStartTs` name a battle whose panel is to be open. */
  readonly query = input.required<ParamMap>();

  protected readonly statusCodes = statusCodes;
  protected readonly choice = linkedSignal((): Choice => {
    const [code, id, startTs] = ['filter', 'open', 'openStartTs'].map((name) => Number(this.query().get(name)));
    const status = statusWordOf(code);
    return status && id ? { status, page: 1, open: { id, startTs } } : { page: 1 };
  });

  protected readonly battles = resource({
    params: this.choice,
    loader: async ({ params: { status, page, open } }) => {
      // A link may be old, and its battle may be in another list by now. The other lists are then searched too.
      const all = listStatuses.map((code) => statusWordOf(code)!);
      const candidates = status && !open ? [status] : new Set([...(status ? [status] : []), ...all]);
      for (const candidate of candidates) {
        const ask = (offset: number) => this.api.searchForUser({ status: statusCodes[candidate] }, offset);
        const { data, total, page: found } = await pageOrLast(ask, page);
        if (!total) continue;
        // A battle that hides its results from pupils opens to them only until it begins.
        const isAsked = (battle: Competition) =>
          Number(battle.id) === open?.id &&
          Number(battle.startTs) === open.startTs &&
          (!hidesResultsFrom(this.store, battle) || open.startTs > serverClock.now());
        const shown = data.map((battle) => ({ ...battle, openResults: isAsked(battle) }));
        return { status: candidate, page: found + 1, total, data: shown };
      }
      return { status: status && !open ? status : 'future', page: 1, total: 0, data: [] };
    },
  });

  private readonly loaded = computed(() => (this.battles.hasValue() ? this.battles.value() : null));
  protected readonly listed = listedBattles(
    () => this.loaded()?.data,
    () => this.reload(),
  );
  protected readonly status = computed(() => this.loaded()?.status ?? this.choice().status);
  protected readonly selectedPage = computed(() => this.loaded()?.page ?? this.choice().page);
  protected readonly pages = pageCount(this.status, () => this.loaded()?.total);

  private reload(): void {
    reloadAfterChange(this.battles);
  }

  protected chooseStatus(status: ViruStatus): void {
    this.choice.set({ status, page: status === this.status() ? this.selectedPage() : 1 });
  }
}
