import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  model,
  output,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { buildBandHeatmap, type HeatmapCell, type HeatmapMatrix } from '#app/game/stats/facts/heatmap-matrix';
import { extraTables, type FlatHeatmap, type QuestionCache } from '#app/game/stats/facts/question-cache';
import { TablesBreakdownComponent } from '#app/game/stats/heatmap/breakdown/tables-breakdown.component';
import { breakdownOf, type HeatmapDay, meanTimes } from '#app/game/stats/heatmap/heatmap-day';
import { SpeedPaintDirective } from '#app/game/stats/heatmap/speed-paint.directive';
import { StatsService } from '#app/game/stats/stats.service';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { VorlspeedPipe } from '#app/kit/pipes/vorlspeed.pipe';
import { groupedTables, type HeatmapRange, type HeatmapView, shownTables } from './shown-tables';

/** A class on one day: the record and the heatmap of each pupil. */
export interface BandHeatmapData {
  qchFull: readonly { details: Record<string, unknown>; qch: QuestionCache | FlatHeatmap | readonly number[] }[];
  /** The matrix made from this, if the host has it already. */
  matrix?: HeatmapMatrix;
}

/** One square of the grid, for the question row × column. */
interface Square {
  key: string;
  row: number;
  column: number;
  /** Mean answer time in milliseconds; 0 when the fact was never answered. */
  time: number;
  /** Whether the square shows only its colour, for lack of room: both factors are beyond 12. */
  bare: boolean;
  top: boolean;
  left: boolean;
  /** The pupils who have answered the fact; only in the grid of a class. */
  pupils: HeatmapCell['log'];
}

/** Pixels that stay free above the grid when it is scrolled into view, as it is when its list of pupils opens. */
const roomAbove = 130;

/** The grid of a heatmap, which shows each fact in the colour of its speed, for one pupil's day or for a class. */
@Component({
  selector: 'qlv-heatmap-table',
  imports: [DvIconButtonComponent, SpeedPaintDirective, TablesBreakdownComponent, TranslatePipe, VorlspeedPipe],
  templateUrl: './heatmap-table.component.html',
  styleUrl: './heatmap-table.component.scss',
  host: { '[style.scroll-margin-top.px]': 'roomAbove' },
})
export class HeatmapTableComponent {
  protected readonly store = inject(AppStore);
  private readonly stats = inject(StatsService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly heatmapData = input<HeatmapDay | null>();
  readonly bandHeatmapData = input<BandHeatmapData | null>();
  readonly view = input<HeatmapView>('group');
  readonly showBreakdowns = input(true);
  readonly showTwentyTables = input<boolean>();
  readonly showAboveTwentyTables = input<boolean>();
  readonly tablesToShow = input<readonly number[] | null>();
  /** Keeps the rows to the tables 2 to 12, however many columns there are; no host asks for that yet. */
  readonly showBasicTablePairsOnly = input<boolean>();
  readonly zoomed = input<boolean>();
  /** Facts to highlight; `left` is the row and `right` the column. */
  readonly highlightedFacts = input<readonly { left: number; right: number }[] | null>();
  /** Squares in focus show their question instead of their time. */
  readonly showQuestionOnly = input<boolean>();
  /** The tables in focus. The squares of all others are pale. */
  readonly peekedTables = model<readonly number[] | null>();
  /** Hides them altogether; no host asks for that yet. */
  readonly hideFadedTables = input<boolean>();
  readonly headerClass = input('bg-9');

  readonly tablePeek = output<number | null>();

  protected readonly roomAbove = roomAbove;
  protected readonly range = computed((): HeatmapRange => {
    if (this.showTwentyTables()) return 'twenty';
    return this.showAboveTwentyTables() ? 'aboveTwenty' : 'twelve';
  });
  protected readonly active = computed(() => shownTables(this.view(), this.range(), this.tablesToShow()));
  /** Whether the questions can be large on a phone. */
  protected readonly roomy = computed(() => this.active().length < 14 && this.active().every((table) => table < 100));
  private readonly matrix = computed(() => {
    const band = this.bandHeatmapData();
    if (!band) {
      const groups = this.showAboveTwentyTables() ? [] : groupedTables;
      return this.stats.createMatrixForHeatmapDay(meanTimes(this.heatmapData()?.raw ?? {}), groups, extraTables);
    }
    if (band.matrix) return band.matrix;
    const pupils = band.qchFull.map(({ details, qch }) => ({ details, qch: meanTimes(qch) }));
    return buildBandHeatmap(pupils, shownTables('group', this.range()));
  });
  protected readonly rows = computed(() =>
    (this.showBasicTablePairsOnly() ? groupedTables : this.active()).map((table) => ({
      table,
      squares: this.active().map((column) => this.squareOf(table, column)),
    })),
  );
  protected readonly breakdown = computed(() => {
    const day = this.heatmapData();
    return day ? breakdownOf(day, this.stats) : null;
  });
  protected readonly highlighted = computed(
    () => new Set(this.highlightedFacts()?.map(({ left, right }) => keyOf(left, right))),
  );

  /** Key of the square that was touched last. It shows its time on devices without a mouse. */
  protected readonly tapped = signal<string | null>(null);
  /** The square whose pupils are listed below the grid. */
  protected readonly log = linkedSignal<unknown, Square | null>({
    source: this.bandHeatmapData,
    computation: () => null,
  });
  protected readonly fastestFirst = computed(() => this.log()?.pupils?.toSorted((a, b) => a.speed - b.speed) ?? []);

  protected isPeeked({ row, column }: Square): boolean {
    return !!this.peekedTables()?.some((table) => Number(table) === row || Number(table) === column);
  }

  protected isTableFaded(square: Square): boolean {
    return !!this.peekedTables()?.length && !this.isPeeked(square);
  }

  protected peekTable(table: number | null): void {
    this.peekedTables.set(table ? [table] : null);
    this.tablePeek.emit(table);
  }

  protected cellClicked(square: Square): void {
    if (this.log()?.key === square.key) return this.clearLog();
    this.log.set(square);
    afterNextRender(() => this.host.scrollIntoView?.({ behavior: 'smooth' }), { injector: this.injector });
  }

  protected clearLog(): void {
    this.log.set(null);
  }

  /** The square at this place; null for two tables above 12 that are never multiplied with each other. */
  private squareOf(row: number, column: number): Square | null {
    const matrix = this.matrix();
    const place = matrix[row]?.[column];
    // The matrix of a class has the right factors as its rows, so it is read the other way round.
    const fact = this.bandHeatmapData() ? matrix[column]?.[row] : place;
    if (!place || !fact) return null;
    const grouped = this.view() === 'group';
    return {
      key: keyOf(row, column),
      row,
      column,
      time: Number(fact.data) || 0,
      bare: Math.min(row, column) > 12,
      top: grouped && !!place.top,
      left: grouped && !!place.left,
      pupils: fact.log,
    };
  }
}

const keyOf = (row: number, column: number): string => `${row} × ${column}`;
