/*
 * Turns one answer of the comparison request into what the template shows: rows of figures, five
 * charts and the columns of the pupil grids. It loads nothing itself. The derived values are
 * computed signals, so they follow the two inputs and are worked out again just when what they
 * read has changed. Groups keep the order of the answer throughout, which ties a group to its
 * place in the rows and to its colour in the charts.
 */
import { Component, computed, input } from '@angular/core';
import type { CellStyleFunc, ColDef, GridOptions } from 'ag-grid-community';
import type { ClassPupilUsage, ClassWellbeingComparison } from '#app/core/net/endpoints/staff/wellbeing-records';
import { AgGridComponent } from '#app/kit/grids/ag-grid.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { cellMarks } from '#app/staff/shown/cell-marks';
import { counted } from '#app/staff/shown/counted';
import { pressInCell } from '#app/staff/shown/press-in-cell';
import { shortDate } from '#app/staff/shown/staff-dates';
import { colourOf } from '#app/staff/wellbeing/pieces/chart-recipes';
import { healthLinkCell } from '#app/staff/wellbeing/pieces/health-link';
import { cappedDays } from '#app/staff/wellbeing/pieces/national-event';
import { SavedChartComponent } from '#app/staff/wellbeing/pieces/saved-chart.component';
import {
  dailyPlayChartConfig,
  gameMixChartConfig,
  hourProfileChartConfig,
  shopChartConfig,
  timeOfDayChartConfig,
} from './comparison-charts';
import { perWeek, summaryRows } from './comparison-summary';

/**
 * A missing value isn't above zero either, so an empty cell stays unmarked.
 */
const redAboveZero: CellStyleFunc = ({ value }) => (value > 0 ? cellMarks.critical : null);

/** Compares up to four groups of a school, and lists the pupils of each. */
@Component({
  selector: 'qlv-class-comparison',
  imports: [AgGridComponent, SavedChartComponent, ScrollAreaDirective],
  templateUrl: './class-comparison.component.html',
  styleUrl: './class-comparison.component.scss',
  host: { class: 'stack' },
})
export class ClassComparisonComponent {
  readonly comparison = input.required<ClassWellbeingComparison>();
  /** Number of days looked back, in case the answer doesn't say it. */
  readonly windowDays = input.required<number>();

  /**
   * A template can reach members of its class but not imports, hence these fields.
   */
  protected readonly colourOf = colourOf;
  protected readonly counted = counted;
  protected readonly cappedDays = cappedDays;
  protected readonly blocks = computed(() => this.comparison().groups);
  /**
   * The answer's own period comes first, because an older answer can still be on the screen after
   * another period was chosen. 450 minutes from 90 days are 35 a week; divided by a newly chosen
   * 30 days they would become 105. A period of 0 also falls back to the input.
   */
  private readonly days = computed(() => this.comparison().windowDays || this.windowDays());
  protected readonly rows = computed(() => summaryRows(this.blocks(), this.days()));
  /**
   * Reads the groups but not the period, so a change of windowDays alone leaves these objects as
   * they are.
   */
  protected readonly charts = computed(() => ({
    dailyPlay: dailyPlayChartConfig(this.blocks()),
    timeOfDay: timeOfDayChartConfig(this.blocks()),
    hourProfile: hourProfileChartConfig(this.blocks()),
    gameMix: gameMixChartConfig(this.blocks()),
    shop: shopChartConfig(this.blocks()),
  }));
  protected readonly gridOptions: GridOptions<ClassPupilUsage> = { onCellKeyDown: pressInCell };
  /**
   * Depends on the number of days alone, so another comparison over the same period keeps the same
   * column definitions.
   */
  protected readonly pupilColDefs = computed(() => pupilColumns(this.days()));
}

/**
 * The value getters hold on to windowDays, so another period needs new columns.
 */
function pupilColumns(windowDays: number): ColDef<ClassPupilUsage>[] {
  const weekly = (key: 'totalMins' | 'inSchoolMins' | 'outSchoolMins'): ColDef<ClassPupilUsage> => ({
    colId: `${key}PerWeek`,
    cellDataType: 'number',
    // The grid sorts by this rounded figure, not by the minutes behind it. A row without data
    // counts as 0.
    valueGetter: ({ data }) => perWeek(data?.[key] ?? 0, windowDays),
  });
  // The list starts with the pupils who play most out of school, through the sort on that column.
  const columns: ColDef<ClassPupilUsage>[] = [
    {
      colId: 'name',
      headerName: 'Name',
      width: 160,
      valueGetter: ({ data }) => `${data?.firstName ?? ''} ${data?.lastName ?? ''}`,
      cellRenderer: healthLinkCell,
    },
    { field: 'username', headerName: 'Username', width: 130 },
    { ...weekly('totalMins'), headerName: 'Total mins/wk', width: 120 },
    { ...weekly('inSchoolMins'), headerName: 'In school/wk', width: 115 },
    { ...weekly('outSchoolMins'), headerName: 'Out of school/wk', width: 135, sort: 'desc' },
    { field: 'activeDays', headerName: 'Active days', width: 115 },
    { field: 'heavyInSchoolDays', headerName: 'Heavy in', width: 100 },
    { field: 'heavyOutOfSchoolDays', headerName: 'Heavy out', width: 110, cellStyle: redAboveZero },
    { field: 'lateNightGames', headerName: 'Late night', width: 105, cellStyle: redAboveZero },
    {
      field: 'lastPlayedAt',
      headerName: 'Last played',
      width: 120,
      // Changes the text alone; sorting still uses the raw value.
      valueFormatter: ({ value }) => (value ? shortDate(value) : 'Never'),
    },
  ];
  // A class is short enough to do without filters, and its long headings need the room.
  return columns.map((column) => ({ ...column, filter: false, wrapHeaderText: true, autoHeaderHeight: true }));
}
