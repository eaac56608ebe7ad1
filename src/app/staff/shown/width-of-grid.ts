import type { ColDef } from 'ag-grid-community';

/** Width in pixels of a grid that ends with its last column: all columns and a border of one pixel on either side. */
export const widthOfGrid = (columns: readonly ColDef[]): number =>
  columns.reduce((sum, { width = 0 }) => sum + width, 2);
