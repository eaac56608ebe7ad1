import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { UserApi } from '#app/core/net/endpoints/user.api';
import type { UserRecord } from '#app/core/session/session-records';
import { AppStore } from '#app/core/state/app.store';
import { FamilyStore } from '#app/core/storage/family.store';
import { UserStatsService } from '#app/game/stats/user-stats.service';

export interface TableCell {
  table: number;
  active: boolean;
  disabled: boolean;
}

const tableOrder = [10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20] as const;
/** How many of them a school's pupils choose from. */
const schoolTables = 11;

/** Picks the times tables that a learner practises. Saves each change itself, unless its host does. */
@Component({
  selector: 'qlv-timestables-edit',
  imports: [MatTooltip, TranslatePipe],
  template: `
    @for (cell of cells(); track cell.table) {
      <button
        type="button"
        [class.closed]="cell.disabled"
        [disabled]="disabled()"
        [attr.aria-pressed]="cell.active"
        [attr.aria-disabled]="cell.disabled || null"
        [matTooltip]="cell.disabled ? ('timestablesEdit.alreadyTooGood' | translate) : ''"
        (click)="toggle(cell)"
      >
        {{ cell.table }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(3, 1fr);
      gap: var(--space-2);
    }
    button {
      min-block-size: 48px;
      border: 0;
      border-radius: var(--radius-md);
      background: var(--surface-strong);
      color: var(--on-surface-strong);
      font-family: var(--font-display);
      font-size: var(--text-lg);
      font-weight: 700;
      cursor: pointer;
    }
    [aria-pressed='true'] {
      background: var(--primary);
      color: var(--on-primary);
    }
    .closed {
      border: 2px dashed currentcolor;
      background: none;
      color: var(--on-surface-dim);
      cursor: not-allowed;
    }
    button:disabled {
      opacity: 0.4;
      cursor: not-allowed;
    }
  `,
})
export class TimestablesEditComponent {
  private readonly store = inject(AppStore);
  private readonly userApi = inject(UserApi);
  private readonly userStats = inject(UserStatsService);
  private readonly familyStore = inject(FamilyStore);

  /** The learner; the saved list is written into this record. */
  readonly user = input<Pick<UserRecord, 'id' | 'activeTables'> | null>();
  readonly activeTables = input<readonly number[] | null>();
  /** Can't be chosen: the learner knows them too well. */
  readonly disabledTables = input<readonly number[]>([]);
  readonly disabled = input<boolean | undefined>(false);
  /** Offers school pupils the tables up to 20, as everybody else. */
  readonly all20 = input(false);
  readonly defaultSave = input(true);

  readonly selectedTable = output<TableCell>();
  readonly tableSelection = output<number[]>();

  private readonly offered = computed(() => {
    const { isManager, isFamily, isTutor } = this.store;
    return this.all20() || isManager || isFamily || isTutor ? tableOrder : tableOrder.slice(0, schoolTables);
  });
  private readonly chosen = linkedSignal<readonly number[]>(() => this.activeTables() ?? []);
  protected readonly cells = computed((): TableCell[] =>
    this.offered().map((table) => ({
      table,
      active: this.chosen().includes(table),
      disabled: this.disabledTables().includes(table),
    })),
  );

  protected toggle(cell: TableCell): void {
    if (cell.disabled) return;
    const active = !cell.active;
    const tables = this.offered().filter((table) => (table === cell.table ? active : this.chosen().includes(table)));
    this.chosen.set(tables);
    this.selectedTable.emit({ ...cell, active });
    if (this.defaultSave()) void this.save(tables.length ? tables : [...this.offered()]);
    this.tableSelection.emit(tables);
  }

  private async save(tables: number[]): Promise<void> {
    const { store } = this;
    const learner = this.user();
    if (!learner) return;
    const isOwn = Number(learner.id) === Number(store.user?.id);
    learner.activeTables = tables;
    if (isOwn) store.userStats = { ...store.userStats, scheduledTables: tables };
    try {
      if (isOwn && (store.isFamily || store.isTutor)) await this.userStats.updateScheduledTables(learner);
      await this.userApi.setTables(tables, learner.id);
    } catch (failure) {
      console.warn('The tables were not saved', failure);
    }
    if (isOwn && store.user) store.user = { ...store.user, activeTables: tables };
    if ((store.isFamily || store.isTutor) && store.offline) {
      void this.familyStore.pendingUpdates(learner.id, 'setTables', true);
    }
  }
}
