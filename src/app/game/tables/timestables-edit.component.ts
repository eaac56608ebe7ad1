import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { groupedTables, tablesToTwenty } from '#app/game/stats/heatmap/grid/shown-tables';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { ActiveTablesService } from './active-tables.service';

type Learner = Pick<UserRecord, 'id' | 'activeTables' | 'bands'>;

interface TableCell {
  table: number;
  active: boolean;
  disabled: boolean;
}

/**
 * Lets a user choose the times tables that a learner practises. It saves each change itself, unless `defaultSave` is
 * off.
 */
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
        #hint="matTooltip"
        [matTooltip]="'timestablesEdit.alreadyTooGood' | translate"
        [matTooltipDisabled]="!cell.disabled"
        (click)="cell.disabled ? hint.show() : toggle(cell)"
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
    :host-context(.a11y-theme) button {
      border: 2px solid var(--line);
    }
    button.closed {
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
  private readonly tables = inject(ActiveTablesService);
  private readonly userStats = inject(UserStatsService);
  private readonly message = inject(MessageService);

  /** The learner, into whose record the saved tables are written. */
  readonly user = input<Learner | null>();
  readonly activeTables = input<readonly number[] | null>();
  /** Tables that can't be chosen, because the learner knows them too well. */
  readonly disabledTables = input<readonly number[]>([]);
  readonly disabled = input<boolean | undefined>(false);
  /** Offers the tables up to 20 also to a school's pupils. */
  readonly all20 = input(false);
  readonly defaultSave = input(true);

  /** The table that was pressed, and all that are chosen now. No host listens to the first yet. */
  readonly selectedTable = output<TableCell>();
  readonly tableSelection = output<number[]>();

  private readonly offered = computed(() => {
    const { isManager, isFamily, isTutor } = this.store;
    return this.all20() || isManager || isFamily || isTutor ? tablesToTwenty : groupedTables;
  });
  /**
   * The tables that hold. Learners for whom none were chosen yet practise those of their class. All twelve mean that none
   * were set there either.
   */
  private readonly given = computed(() => {
    const [tables, learner] = [this.activeTables(), this.user()];
    if (tables?.length || !learner || !this.defaultSave()) return tables;
    const known = this.isOwn(learner) ? this.store.userStats.scheduledTables : [];
    const ofClass = known?.length ? known : this.userStats.tablesOfBands(learner.bands);
    return ofClass.length === 12 && ofClass.includes(1) ? [] : ofClass;
  });
  /** The tables that were saved last. When they come back through `activeTables`, the choice stays as it is. */
  private saved: readonly number[] | null = null;
  private readonly chosen = linkedSignal<readonly number[] | null | undefined, readonly number[]>({
    source: this.given,
    computation: (given, previous) => (previous && given && given === this.saved ? previous.value : (given ?? [])),
  });
  /** The choice as the service has it, while changes are under way. */
  private taken: readonly number[] = [];
  private underWay = 0;
  protected readonly cells = computed((): TableCell[] =>
    this.offered().map((table) => ({
      table,
      active: this.chosen().includes(table),
      disabled: this.disabledTables().includes(table),
    })),
  );

  protected toggle(cell: TableCell): void {
    const active = !cell.active;
    const before = this.chosen();
    const tables = this.offered().filter((table) => (table === cell.table ? active : before.includes(table)));
    this.chosen.set(tables);
    this.selectedTable.emit({ ...cell, active });
    if (this.defaultSave()) void this.save(tables, before);
    this.tableSelection.emit(tables);
  }

  /** Shows the change at once. What could not be saved goes back. */
  private async save(tables: readonly number[], before: readonly number[]): Promise<void> {
    const learner = this.user();
    if (!learner) return;
    if (!this.underWay++) this.taken = before;
    const list = this.write(tables, learner);
    try {
      if (await this.tables.save(list, learner.id)) this.taken = tables;
    } catch (failure) {
      console.warn('The tables were not saved', failure);
      this.chosen.set(this.taken);
      this.write(this.taken, learner);
      this.message.alert({ title: '', message: { key: 'timestablesEdit.notSaved' } });
    } finally {
      this.underWay--;
    }
  }

  /**
   * Puts the choice into the learner's record and, if it is the user's own, into the store.
   * @returns the tables that it stands for: without any, the learner practises those up to 12
   */
  private write(chosen: readonly number[], learner: Learner): number[] {
    const { store } = this;
    const tables = [...(chosen.length ? chosen : groupedTables)];
    this.saved = tables;
    learner.activeTables = tables;
    if (this.isOwn(learner) && store.user) {
      store.user = { ...store.user, activeTables: tables };
      store.userStats = { ...store.userStats, scheduledTables: tables };
      if (store.isFamily || store.isTutor) void this.userStats.updateScheduledTables(store.user);
    }
    return tables;
  }

  private isOwn({ id }: Learner): boolean {
    return Number(id) === Number(this.store.user?.id);
  }
}
