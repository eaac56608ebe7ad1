import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Chart, ChartData, ChartEvent, ChartOptions, ChartType } from 'chart.js';
import { once } from '#app/core/platform/once';
import { AppStore } from '#app/core/state/app.store';
import { groundOf } from '#app/kit/documents/picture-of';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';

/** Milliseconds before a chart is first drawn, in which its page settles. */
const firstDrawing = 1000;
const plainFont = 'Roboto, sans-serif';
const readingFont = 'Lexie-regular, sans-serif';

const loadCharts = once(async (): Promise<typeof Chart> => {
  const [{ default: charts }, { default: annotations }] = await Promise.all([
    import('chart.js/auto'),
    import('chartjs-plugin-annotation'),
  ]);
  charts.register(annotations);
  return charts;
});

/** One chart on a canvas. The charting library comes with the first chart. */
@Component({
  selector: 'qlv-chart',
  imports: [NotLoadedComponent, TranslatePipe],
  template: `
    @if (isMissing()) {
      <qlv-not-loaded />
    }
    <canvas
      #canvas
      role="img"
      [hidden]="isMissing()"
      [attr.aria-label]="label() || ('COMMON.chart' | translate)"
      [style.block-size]="height()"
      [style.min-block-size]="minHeight()"
      [style.cursor]="cursor()"
    ></canvas>
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      block-size: 100%;
    }
    canvas {
      block-size: 100%;
      /* Before it is drawn it would be twice as wide as high. */
      max-inline-size: 100%;
    }
  `,
  // The chart takes its size from this element each time the window changes.
  host: { '[style.block-size]': 'height()', '[style.min-block-size]': 'minHeight()' },
})
export class ChartComponent {
  private readonly store = inject(AppStore);

  readonly type = input<ChartType>();
  readonly data = input<ChartData>();
  readonly options = input<ChartOptions>();
  /** What is drawn, for screen readers; by default the names of the series. */
  readonly description = input<string>();
  /** CSS lengths with their unit. */
  readonly height = input<string>();
  readonly minHeight = input('301px');

  /** Index of the element that the pointer is over, or that was pressed. */
  readonly onhover = output<number>();
  readonly onclick = output<number>();

  protected readonly label = computed(() => {
    const names = this.data()?.datasets.flatMap(({ label }) => label ?? []) ?? [];
    return this.description() || names.join(', ');
  });
  protected readonly cursor = signal('default');
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  /** Whether the first drawing is on its way; what changes before that needs none of its own. */
  private ready = false;
  /** Whether the charting library could not be loaded. */
  protected readonly isMissing = signal(false);
  private chart: Chart | undefined;
  private drawing = 0;
  private drawn: { type?: ChartType; options?: ChartOptions } = {};

  constructor() {
    let timer: ReturnType<typeof setTimeout>;
    afterNextRender(() => {
      timer = setTimeout(() => void this.create(), firstDrawing);
      this.ready = true;
    });
    effect(() => {
      const [type, options] = [this.type(), this.options()];
      this.data();
      if (!this.ready) return;
      const same = this.chart && type === this.drawn.type && options === this.drawn.options;
      if (same) this.update();
      else void this.create();
    });
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(timer);
      this.drawing++;
      this.chart?.destroy();
    });
  }

  /** A PNG of the chart as it stands, on the ground behind it; null before the chart is drawn. */
  async picture(): Promise<Blob | null> {
    if (!this.chart) return null;
    const drawn = this.canvas().nativeElement;
    const copy = document.createElement('canvas');
    copy.width = drawn.width;
    copy.height = drawn.height;
    const context = copy.getContext('2d')!;
    context.fillStyle = groundOf(drawn);
    context.fillRect(0, 0, copy.width, copy.height);
    context.drawImage(drawn, 0, 0);
    return new Promise((resolve) => copy.toBlob(resolve, 'image/png'));
  }

  private async create(): Promise<void> {
    const drawing = ++this.drawing;
    const charts = await loadCharts().catch(() => null);
    this.isMissing.set(!charts);
    const context = this.canvas().nativeElement.getContext('2d');
    const type = this.type();
    if (!charts || !context || !type || drawing !== this.drawing) return;
    this.chart?.destroy();
    const options = (this.options() ?? {}) as ChartOptions & { onHover: unknown; onClick: unknown };
    this.drawn = { type, options: this.options() };
    charts.defaults.font.family = this.store.settings.lexieFont ? readingFont : plainFont;
    options.onHover = (event: ChartEvent) => this.report(event, this.onhover);
    options.onClick = (event: ChartEvent) => this.report(event, this.onclick);
    this.chart = new charts(context, { type, data: this.data() ?? { datasets: [] }, options });
  }

  private update(): void {
    const data = this.data();
    if (!this.chart || !data) return;
    const { datasets, labels, xLabels, yLabels } = data;
    Object.assign(this.chart.data, { datasets, labels, xLabels, yLabels });
    this.chart.update();
  }

  private report({ native }: ChartEvent, to: { emit(index: number): void }): void {
    const [nearest] = native
      ? (this.chart?.getElementsAtEventForMode(native, 'nearest', { intersect: true }, true) ?? [])
      : [];
    this.cursor.set(nearest ? 'pointer' : 'default');
    if (nearest) to.emit(nearest.index);
  }
}
