/*
 * Renders a row of buttons from the table numbers and their speeds, and reports to the host which
 * table has the focus. Hovering and clicking share one output, and a pinned table decides between
 * them: while one is pinned, hover events are swallowed, including the one for leaving the row.
 */
import { Component, input, output, signal } from '@angular/core';
import type { TableBreakdown } from '#app/game/stats/facts/table-breakdown';
import { SpeedPaintDirective } from '#app/game/stats/heatmap/speed-paint.directive';
import { VorlspeedPipe } from '#app/kit/pipes/vorlspeed.pipe';

/**
 * The speed of each table, below the table's column of the grid. Pointing at a speed puts its table in focus, and a
 * click keeps it there.
 */
@Component({
  selector: 'qlv-tables-breakdown',
  imports: [SpeedPaintDirective, VorlspeedPipe],
  template: `
    @for (table of tables(); track table) {
      <button
        type="button"
        [attr.aria-pressed]="table === clickedTable()"
        (mouseenter)="peekTable(table)"
        (click)="tableClick(table)"
      >
        <span class="sr-only">{{ table }} ×</span>
        @if (breakdown()?.[table]; as entry) {
          <span class="tile" [qlvSpeedPaint]="entry.speed">{{ entry.speed | vorlspeed }}</span>
        }
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      padding-block: var(--space-1);
    }
    button {
      position: relative;
      flex: 1 1 0;
      min-inline-size: 0;
      padding: 0;
      border: 0;
      background: none;
      font: inherit;
      cursor: pointer;
    }
    .tile {
      display: grid;
      place-content: center;
      inline-size: min(40px, 100%);
      aspect-ratio: 1;
      margin-inline: auto;
      border: 2px solid white;
      border-radius: 50%;
      background: var(--speed);
      color: var(--on-speed);
      font-size: min(1em, 13px);
      font-weight: 700;
      transition: scale var(--motion-slow);
    }
    :is(button:hover, [aria-pressed='true']) .tile {
      scale: 1.2;
    }
  `,
  host: { '(mouseleave)': 'peekTable(null)' },
})
export class TablesBreakdownComponent {
  /**
   * Gives the order of the buttons; each number is also its button's tracking key, so it should
   * occur once.
   */
  readonly tables = input<readonly number[]>([]);
  /**
   * A table without an entry still gets its button, only without a tile, so the others keep their
   * places.
   */
  readonly breakdown = input<TableBreakdown | null>();

  /**
   * Null means that no table is in focus.
   */
  readonly tablePeek = output<number | null>();

  protected readonly clickedTable = signal<number | null>(null);

  protected peekTable(table: number | null): void {
    if (!this.clickedTable()) this.tablePeek.emit(table);
  }

  /**
   * The pin changes before the event, which carries the new state: with 7 pinned, a click on 3
   * emits 3, and a second click on 3 emits null.
   */
  protected tableClick(table: number): void {
    this.clickedTable.update((pinned) => (pinned === table ? null : table));
    this.tablePeek.emit(this.clickedTable());
  }
}
