import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import type { ClassDayBreakdown } from '#app/game/stats/class/class-fluency';
import { SpeedPaintDirective } from '#app/game/stats/heatmap/speed-paint.directive';
import { ToFixedPipe } from '#app/kit/pipes/to-fixed.pipe';

interface HeadlineTableEntry {
  /** Null in the entry for the average of all tables. */
  table: number | null;
  /** Missing in the entry for the average. */
  name?: string;
  prop: number | 'all';
  groupStart: boolean;
  groupEnd: boolean;
}

/** The first and the last tables of the groups in which tables are learnt. */
const groupStarts = [10, 3, 6, 11];
const groupEnds = [5, 8, 9, 12];

const average: HeadlineTableEntry = { table: null, prop: 'all', groupStart: true, groupEnd: true };

/**
 * Shows how fast each table was answered on one day. Pointing at a table tells the host, and after a click that table
 * stays chosen.
 */
@Component({
  selector: 'qlv-manage-qlvo-online-stats-fluency-breakdown-headlines',
  imports: [SpeedPaintDirective, ToFixedPipe, TranslatePipe],
  template: `
    @if (!hideText()) {
      <p>
        <strong>{{ 'userStatsFluency.avg' | translate }}</strong>
        {{ 'userStatsFluency.avgHint' | translate: { atHome: store.isFamily || store.isTutor } }}
      </p>
    }
    <div class="cards" dir="ltr">
      @for (entry of viewTables(); track entry.prop) {
        @let figures = breakdown()?.[entry.prop];
        <button
          type="button"
          [qlvSpeedPaint]="figures?.speed"
          [class.group-start]="entry.groupStart"
          [class.group-end]="entry.groupEnd"
          [class.selected]="!!entry.table && peekedTables()?.includes(entry.table)"
          [attr.aria-pressed]="!!entry.table && entry.table === fixatedTable()"
          (pointerenter)="hoverOverTable(entry)"
          (pointerleave)="hoverOutOfTable()"
          (click)="selectTable(entry)"
        >
          <span class="name">{{ entry.name ?? ('userStatsFluency.avgShort' | translate) }}</span>
          <span class="speed">
            {{ isNarrow() ? (figures?.speed | toFixed: 1 : false) : (figures?.speedStr ?? '-') }}
          </span>
        </button>
      }
    </div>
  `,
  styleUrl: './fluency-breakdown-headlines.component.scss',
})
export class FluencyBreakdownHeadlinesComponent {
  protected readonly store = inject(AppStore);

  /** The tables, in the order in which they are shown. */
  readonly tables = input<readonly number[]>([]);
  readonly breakdown = input<ClassDayBreakdown | null>();
  /** Whether the average of all tables comes first. The only host at present leaves it out. */
  readonly showAvg = input(true);
  readonly peekedTables = input<readonly number[] | null>();
  /** No host passes this yet. */
  readonly hideText = input(false);

  readonly tablePeek = output<number | null>();

  /** A phone has no room for signs and units. */
  protected readonly isNarrow = computed(() => this.store.isMobileBuild || this.store.isPhoneView);
  protected readonly fixatedTable = signal<number | null>(null);
  protected readonly viewTables = computed((): HeadlineTableEntry[] => [
    ...(this.showAvg() ? [average] : []),
    ...this.tables().map((table) => ({
      table,
      name: this.isNarrow() ? String(table) : `${table} ×`,
      prop: table,
      groupStart: groupStarts.includes(table),
      groupEnd: groupEnds.includes(table),
    })),
  ]);

  private hovered: HeadlineTableEntry | null = null;

  protected hoverOverTable(entry: HeadlineTableEntry): void {
    this.hovered = entry;
    this.tablePeek.emit(entry.table);
  }

  protected hoverOutOfTable(): void {
    this.hovered = null;
    this.tablePeek.emit(this.fixatedTable());
  }

  /**
   * A finger or the keyboard doesn't point at a table. Pressing the table a second time therefore lets go of it at
   * once.
   */
  protected selectTable({ table }: HeadlineTableEntry): void {
    this.fixatedTable.update((pinned) => (pinned === table ? null : table));
    this.tablePeek.emit(this.hovered ? table : this.fixatedTable());
  }
}
