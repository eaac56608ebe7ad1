/*
 * Supplies fixed data to the larger controls: columns and rows for a grid, figures for a chart,
 * dates and a run of numbers. The grid's columns are partly made by a shared service, so that one
 * is injected before they are built. An action of the gallery opens a small component in a panel.
 */
import { Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import type { ChartData, ChartOptions } from 'chart.js';
import { DateFactory } from '#app/core/display/date-factory';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { defaultAvatar } from '#app/kit/avatar/prop-catalogue.service';
import { PaginatorComponent } from '#app/kit/tables/paginator.component';
import { ChartCardComponent } from '#app/kit/charts/chart-card.component';
import { ChartComponent } from '#app/kit/charts/chart.component';
import { DvCookieNotificationComponent } from '#app/kit/cookies/dv-cookie-notification.component';
import { DvLeaderboardPositionComponent } from '#app/kit/dv/dv-leaderboard-position.component';
import { DvSliderComponent } from '#app/kit/dv/dv-slider.component';
import { PanelService } from '#app/kit/dv/panel/panel.service';
import { DatepickerComponent } from '#app/kit/fields/datepicker.component';
import { AgGridComponent } from '#app/kit/grids/ag-grid.component';
import { AgGridService } from '#app/kit/grids/ag-grid.service';

/**
 * Missing from the gallery's imports because no template places it: openPanel hands the class
 * itself to the panel service.
 */
@Component({
  selector: 'qlv-panel-example',
  template: `<p>The page beside the panel keeps its place.</p>`,
  styles: `
    :host {
      display: block;
      padding: var(--space-4);
    }
  `,
})
export class PanelExampleComponent {}

/** The larger controls with example data: grid, chart, avatar, carousel, pickers and panel. */
@Component({
  selector: 'qlv-data-gallery',
  imports: [
    AgGridComponent,
    AvatarComponent,
    ChartCardComponent,
    ChartComponent,
    DatepickerComponent,
    DvCookieNotificationComponent,
    DvLeaderboardPositionComponent,
    DvSliderComponent,
    MatButton,
    PaginatorComponent,
  ],
  templateUrl: './data-gallery.component.html',
  styleUrl: './control-gallery.component.scss',
})
export class DataGalleryComponent {
  /**
   * Has to stand above the columns: field initialisers run from top to bottom, and the columns
   * read this service at once.
   */
  private readonly grid = inject(AgGridService);
  private readonly panel = inject(PanelService);

  protected readonly avatar = defaultAvatar;
  /**
   * In the last entry the spread comes after the other keys, so a key returned by numberCol would
   * win over editable. To override what a helper returns, write the key after the spread.
   */
  protected readonly columns = [
    this.grid.checkboxCol,
    this.grid.nameCol,
    { field: 'speed', ...AgGridService.headerInfoTooltip('Speed', 'Seconds for a question') },
    { field: 'coins', editable: true, ...this.grid.numberCol() },
  ];
  /**
   * The keys speed and coins are the ones that the field entries of the columns name. Rename one
   * here and its column has no value to show.
   */
  protected readonly pupils = [
    { firstName: 'Aria', lastName: 'Pell', mathsName: '4 Maple', speed: 2.31, coins: 1240 },
    { firstName: 'Ben', lastName: 'Okoro', mathsName: '4 Maple', speed: 3.9, coins: 610 },
    { firstName: 'Chidi', lastName: 'Adler', mathsName: '4 Oak', speed: 1.2, coins: 3905 },
  ];
  protected readonly filters = [
    { label: 'All', value: 'all' },
    { label: 'Favourites', value: 'favourites' },
  ];
  /**
   * Holds the value of the chosen filter, not its label; it starts with that of the first entry.
   */
  protected readonly filter = signal<unknown>('all');
  /**
   * The arrow function keeps this bound to the component when the action is called from elsewhere.
   */
  protected readonly actions = [{ label: 'Add pupil', icon: 'add', onClick: () => this.openPanel() }];

  /**
   * Chart.js pairs labels and figures by index, so 'Wed' goes with 3.2. The two lists must stay
   * equally long.
   */
  protected readonly chart: ChartData = {
    labels: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri'],
    datasets: [{ label: 'Speed', data: [4.1, 3.8, 3.2, 3.3, 2.6], borderColor: '#7e57c2', backgroundColor: '#7e57c2' }],
  };
  /**
   * By default Chart.js keeps a fixed ratio of width to height. With that off, the chart fills its
   * container, which then needs a height of its own.
   */
  protected readonly chartOptions: ChartOptions = { maintainAspectRatio: false };

  /**
   * The end starts as null, which shows a range with only its first date chosen.
   */
  protected readonly dates = new FormGroup({
    start: new FormControl(DateFactory.new()),
    end: new FormControl(null),
  });
  protected readonly today = DateFactory.new();
  /**
   * Counts from zero: 120 entries, 0 to 119.
   */
  protected readonly numbers = Array.from({ length: 120 }, (_, index) => index);

  protected openPanel(): void {
    this.panel.open(PanelExampleComponent, {}, { width: '480px', autoFullWidthBreakpoint: 600 });
  }
}
