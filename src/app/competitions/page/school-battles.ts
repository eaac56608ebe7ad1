import { computed, inject, Injectable, resource, signal } from '@angular/core';
import type { ParamMap } from '@angular/router';
import { listStatuses, pageOrLast, panelKeyOf } from '#app/competitions/battle-rules';
import { listedBattles, pageCount } from '#app/competitions/list/listed-battles';
import { type Competition, CompetitionStatus } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';

interface Choice {
  /** Missing before the first choice: the first list that has a battle is then shown. */
  status?: CompetitionStatus;
  /** The number of the page, from 1. */
  page: number;
  /** A battle that a link leads to. The page that holds it is shown, with its panel open. */
  battleId?: number;
}

interface BattlesPage {
  status: CompetitionStatus;
  page: number;
  total: number;
  data: Competition[];
}

/** Reads `battleId` and `battleStatus` of an address. */
export function battleLinkOf(query: ParamMap): Choice | undefined {
  const battleId = Number(query.get('battleId'));
  const status = listStatuses.find((status) => status === Number(query.get('battleStatus')));
  return battleId && status ? { status, page: 1, battleId } : undefined;
}

/** The school's battles, and which page of them the teacher looks at. It outlives the tab that shows them. */
@Injectable()
export class SchoolBattles {
  private readonly api = inject(CompetitionApi);
  private readonly choice = signal<Choice | undefined>(undefined);
  /** The page that was loaded last, and the choice that asked for it. */
  private shown?: BattlesPage & { choice: Choice };

  /** The id of the battle to scroll to. The list sets it to null once it has done so. */
  readonly autoScrollBattleId = signal<number | null>(null);
  readonly battles = resource({
    params: this.choice,
    loader: async ({ params: choice, abortSignal }) => {
      // A reload asks for the page that the first answer led to, which may not be the one that was chosen.
      const { status, page } = this.shown?.choice === choice ? this.shown : choice;
      const battleId = this.shown ? undefined : choice.battleId;
      const found = await (status ? this.search(status, page, battleId) : this.firstWithBattles());
      const isOpen = this.openPanels(found.status, battleId);
      if (!abortSignal.aborted) this.shown = { ...found, choice };
      return { ...found, data: found.data.map((battle) => ({ ...battle, openResults: isOpen(battle) })) };
    },
  });

  private readonly loaded = computed(() => (this.battles.hasValue() ? this.battles.value() : null));
  readonly listed = listedBattles(
    () => this.loaded()?.data,
    () => this.reload(),
  );
  readonly status = computed(() => this.loaded()?.status ?? this.choice()?.status);
  readonly selectedPage = computed(() => this.loaded()?.page ?? this.choice()?.page ?? 1);
  readonly pages = pageCount(this.status, () => this.loaded()?.total);

  start(link?: Choice): void {
    this.autoScrollBattleId.set(link?.battleId ?? null);
    this.choice.set(link ?? { page: 1 });
  }

  /** Shows a list from its first page. If it is shown already, it is loaded anew. */
  loadBattles(status: CompetitionStatus): void {
    if (status === this.status()) this.reload();
    else this.choose({ status, page: 1 });
  }

  pageChanged(page: number): void {
    this.choose({ status: this.status(), page });
  }

  /** Loads the battles anew; the old ones stay on the screen meanwhile. */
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

  /**
   * Says which panels are open in a new list. A battle that has become a series is found by the series' id. A link
   * never opens a battle of a series.
   */
  private openPanels(status: CompetitionStatus, linkedId?: number): (battle: Competition) => boolean {
    if (linkedId) return ({ id, recurringParentId }) => Number(id) === linkedId && !recurringParentId;
    const open = this.shown?.status === status ? this.listed().filter(({ openResults }) => openResults) : [];
    const keys = open.map(panelKeyOf);
    return (battle) =>
      [battle.id, battle.recurringParentId].some((id) => id && keys.includes(panelKeyOf({ ...battle, id })));
  }
}
