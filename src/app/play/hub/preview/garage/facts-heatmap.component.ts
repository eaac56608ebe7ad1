import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RainbowService } from '#app/core/display/rainbow.service';
import type { HeatmapMatrix } from '#app/game/stats/facts/heatmap-matrix';
import { mean } from '#app/game/stats/facts/question-cache';
import type { TableFact } from '#app/game/stats/facts/weakest-facts';

/** Small tables in the order in which they are learnt. */
const learningOrder = [10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12];

/** How fast the pupil answers each fact. A thick border marks what the next game asks; other tables are pale. */
@Component({
  selector: 'qlv-facts-heatmap',
  imports: [TranslatePipe],
  templateUrl: './facts-heatmap.component.html',
  styleUrl: './facts-heatmap.component.scss',
})
export class FactsHeatmapComponent {
  private readonly rainbow = inject(RainbowService);

  readonly matrix = input.required<HeatmapMatrix>();
  readonly facts = input<readonly TableFact[]>([]);
  /** Tables that have been set. */
  readonly peekedTables = input<readonly number[]>([]);

  /** The small tables, up to 20 when a fact is in between, and the set ones beyond when a fact is that large. */
  protected readonly tables = computed(() => {
    const factors = this.facts().flatMap(({ left, right }) => [left, right]);
    const teens = factors.some((factor) => factor > 12 && factor < 20) ? [13, 14, 15, 16, 17, 18, 19, 20] : [];
    const large = factors.some((factor) => factor >= 20) ? this.peekedTables().filter((table) => table >= 20) : [];
    return [...new Set([...learningOrder, ...teens, ...large])];
  });
  protected readonly rows = computed(() =>
    this.tables().map((left) => ({
      left,
      cells: this.tables().map((right) => this.cellOf(left, right)),
    })),
  );
  protected readonly legend = Array.from({ length: 11 }, (_, index) => this.rainbow.getBgColorOfSpeed(index + 1));

  private cellOf(left: number, right: number) {
    const cell = this.matrix()[left]?.[right];
    const data = cell?.data;
    const seconds = (Array.isArray(data) ? mean(data) : (data ?? 0)) / 1000;
    const peeked = this.peekedTables();
    return {
      right,
      /** Large tables are asked with factors up to 12. */
      isAsked: !!cell,
      colour: this.rainbow.getBgColorOfSpeed(seconds),
      isChosen: this.facts().some((fact) => fact.left === left && fact.right === right),
      isFaded: !peeked.includes(left) && !peeked.includes(right),
    };
  }
}
