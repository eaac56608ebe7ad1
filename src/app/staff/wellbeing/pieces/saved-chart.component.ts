/*
 * Draws a ready chart configuration on a card and saves the drawn chart when the card emits
 * `snapShot`. The configuration is handed on in three parts, as type, data and options. For
 * saving, control goes the other way: the chart component is asked for its picture, which then
 * goes to the file service.
 */
import { Component, inject, input, viewChild } from '@angular/core';
import type { ChartConfiguration } from 'chart.js';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { ChartCardComponent } from '#app/kit/charts/chart-card.component';
import { ChartComponent } from '#app/kit/charts/chart.component';
import { action } from '#app/kit/state/action';

/** A chart with a title and a button that saves it as a picture. The element's content stands below the chart. */
@Component({
  selector: 'qlv-saved-chart',
  imports: [ChartCardComponent, ChartComponent],
  template: `
    <qlv-chart-card (snapShot)="save()">
      <h4 title>{{ chartTitle() }}</h4>
      <qlv-chart
        chart
        minHeight="0"
        [height]="height()"
        [type]="config().type"
        [data]="config().data"
        [options]="config().options"
        [description]="description()"
      />
    </qlv-chart-card>
    <ng-content />
  `,
  styles: `
    :host {
      display: block;
      min-inline-size: 0;
      border: 1px solid var(--line);
      border-radius: var(--radius-lg);
      background: var(--surface);
    }
    h4 {
      font-size: var(--text-md);
    }
    :host ::ng-deep > p {
      margin: 0;
      padding: 0 var(--space-4) var(--space-4);
      color: var(--text-dim);
      font-size: var(--text-sm);
    }
  `,
})
export class SavedChartComponent {
  private readonly files = inject(FileSaverService);

  readonly chartTitle = input.required<string>();
  /** Description of the chart for screen readers. */
  readonly description = input.required<string>();
  /** Part of the picture's file name. */
  readonly key = input.required<string>();
  /**
   * The template reads this three times, so a parent does best to pass an object that stays the
   * same until its data changes.
   */
  readonly config = input.required<ChartConfiguration>();
  readonly height = input('260px');

  private readonly chart = viewChild.required(ChartComponent);

  /**
   * The picture is awaited first, and without one no file is saved. The key `shop`, for example,
   * gives the name `wellbeing-shop`.
   */
  protected readonly save = action(async () => {
    const picture = await this.chart().picture();
    if (picture) await this.files.save(picture, `wellbeing-${this.key()}`);
  });
}
