import { computed, inject, Injectable, linkedSignal, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { ParamMap } from '@angular/router';
import { battlesPageSize, listStatuses, pageOrLast, panelKeyOf } from '#app/competitions/battle-rules';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import { type Competition, CompetitionStatus } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';

interface Choice {
  /** None: the first that has a battle. */
  status?: CompetitionStatus;
  /** From 1. */
  page: number;
  /** The page that holds this battle is wanted, with its panel open. */
  battleId?: number;
}

interface BattlesPage {
  status: CompetitionStatus;
  page: number;
  total: number;
  data: Competition[];
}

/** The battle that `battleId` and `battleStatus` of an address name. */
export function battleLinkOf(query: ParamMap): Choice | undefined {
  const battleId = Number(query.get('battleId'));
  const status = listStatuses.find((status) => status === Number(query.get('battleStatus')));
  return battleId && status ? { status, page: 1, battleId } : undefined;
}

/** The page of the school's battles that the teacher looks at. It outlives the tab that shows it. */
@Injectable()
export class SchoolBattles {
  private readonly api = inject(CompetitionApi);
  private readonly choice = signal<Choice | undefined>(undefined);
  /** The latest answer, and what was asked for it. */
  private shown?: BattlesPage & { choice: Choice };

  /** The list clears it once it has brought the battle into view. */
  readonly autoScrollBattleId = signal<number | null>(null);
  readonly battles = resource({
    params: this.choice,
    loader: async ({ params: choice, abortSignal }) => {
      // A reload stays where the first answer led.
      const { status, page } = this.shown?.choice === choice ? this.shown : choice;
      const battleId = this.shown ? undefined : choice.battleId;
      const found = await (status ? this.search(status, page, battleId) : this.firstWithBattles());
      const isOpen = this.openPanels(found.status, battleId);
      for (const battle of found.data) battle.openResults = isOpen(battle);
      if (!abortSignal.aborted) this.shown = { ...found, choice };
      return found;
    },
  });

  private readonly loaded = computed(() => (this.battles.hasValue() ? this.battles.value() : null));
  readonly status = computed(() => this.loaded()?.status ?? this.choice()?.status);
  readonly selectedPage = computed(() => this.loaded()?.page ?? this.choice()?.page ?? 1);
  /** The pager stays while another page of the same list is on its way, and the keyboard with it. */
  readonly pages = linkedSignal<{ status?: CompetitionStatus; total?: number }, number>({
    source: () => ({ status: this.status(), total: this.loaded()?.total }),
    computation: ({ status, total }, before) => {
      if (total !== undefined) return Math.ceil(total / battlesPageSize);
      return before && before.source.status === status ? before.value : 0;
    },
  });

  constructor() {
    inject(CompetitionService)
      .created.pipe(takeUntilDestroyed())
      .subscribe(() => this.reload());
  }

  start(link?: Choice): void {
    this.autoScrollBattleId.set(link?.battleId ?? null);
    this.choice.set(link ?? { page: 1 });
  }

  /** For the status that is shown it reloads. */
  loadBattles(status: CompetitionStatus): void {
    if (status === this.status()) this.reload();
    else this.choose({ status, page: 1 });
  }

  pageChanged(page: number): void {
    this.choose({ status: this.status(), page });
  }

  /** The panels stay on the screen meanwhile. */
  reload(): void {
    reloadAfterChange(this.battles);
  }

  private choose(choice: Choice): void {
    this.autoScrollBattleId.set(null);
    this.choice.set(choice);
  }

  private async firstWithBattles(): Promise<BattlesPage> {
    for (const status of listStatuses) {
      const found = await this.search(status, 1);
      if (found.total) return found;
    }
    return { status: CompetitionStatus.Upcoming, page: 1, total: 0, data: [] };
  }

  private async search(status: CompetitionStatus, wanted: number, autoScrollBattleId?: number): Promise<BattlesPage> {
    const ask = (page: number) => this.api.search({ status, autoScrollBattleId }, page);
    const { data, total, page } = await pageOrLast(ask, wanted);
    return { status, page: page + 1, total, data };
  }

  /** A battle that has become a series is found again by the series' id. A link opens no occurrence of a series. */
  private openPanels(status: CompetitionStatus, linkedId?: number): (battle: Competition) => boolean {
    if (linkedId) return ({ id, recurringParentId }) => Number(id) === linkedId && !recurringParentId;
    const before = this.shown?.status === status ? this.shown.data : [];
    const keys = before.filter(({ openResults }) => openResults).map(panelKeyOf);
    return (battle) =>
      [battle.id, battle.recurringParentId].some((id) => id && keys.includes(panelKeyOf({ ...battle, id })));
  }
}
