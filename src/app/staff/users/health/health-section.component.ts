/*
 * Lays out a heading above either a grid with its projected explanation and note, or the words "No
 * record".
 */
import { Component, input } from '@angular/core';
import type { ColDef } from 'ag-grid-community';
import { AgGridComponent } from '#app/kit/grids/ag-grid.component';

/** A section with one table. An explanation of the table can be unfolded above it. */
@Component({
  selector: 'qlv-health-section',
  imports: [AgGridComponent],
  template: `
    <h3>{{ heading() }}</h3>
    @if (rows().length || showEmpty()) {
      <details>
        <summary>What does this table show?</summary>
        <p><ng-content /></p>
      </details>
      <qlv-ag-grid [hideTopRow]="true" [ariaLabel]="heading()" [columnDefs]="columns()" [rowData]="rows()" />
      <ng-content select="[note]" />
    } @else {
      <p>No record</p>
    }
  `,
  styles: `
    p {
      max-inline-size: 80ch;
      margin: 0;
    }
    summary {
      inline-size: fit-content;
      padding-block: var(--space-2);
      color: var(--mark-text);
      cursor: pointer;
    }
  `,
  host: { class: 'stack' },
})
export class HealthSectionComponent {
  readonly heading = input.required<string>();
  /**
   * Passed to the grid unchanged, as are the rows, so the fields named here must match the keys of
   * the row objects.
   */
  readonly columns = input.required<ColDef[]>();
  readonly rows = input.required<object[]>();
  /**
   * When true, an empty list still shows the explanation, the grid and the note instead of "No
   * record".
   */
  readonly showEmpty = input(false);
}
