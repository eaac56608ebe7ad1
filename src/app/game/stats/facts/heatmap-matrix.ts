import { extraTables, factIndex, type FlatHeatmap, gridSide, gridSize, type QuestionCache } from './question-cache';

export interface HeatmapCell<Pupil = Record<string, unknown>> {
  /** Mean answer time in milliseconds, or the list of times; 0 when there is none. */
  data: number | number[] | undefined;
  /**
   * Whether a border is drawn above the cell, because a group of tables begins there; `left` tells the same of its left
   * side.
   */
  top?: boolean;
  left?: boolean;
  /** Sum of the mean times of all pupils, and their number. Only the matrix of a class has them and the log. */
  sum?: number;
  count?: number;
  /** The pupils who have answered the fact, each with a mean time as `speed`. */
  log?: (Pupil & { speed: number })[];
}

/** The cells of a heat map by row and column. Both go from 2 to 20; extra tables are multiplied by 2 to 12 only. */
export type HeatmapMatrix = Record<number, Record<number, HeatmapCell>>;

type Heatmap = QuestionCache | FlatHeatmap | readonly (number | number[])[];

const range = (min: number, max: number): number[] => Array.from({ length: max - min + 1 }, (_, i) => min + i);
const smallTables = range(2, 12);
/** The tables with which a group begins. Each has the place in the grouped order from which on its border is drawn. */
const groups = new Map([
  [3, 3],
  [6, 6],
  [11, 9],
]);

/**
 * A matrix of empty cells.
 * @param grouped the tables in the order of their groups; without any, no borders are drawn
 */
function createBaseMatrix(grouped: readonly number[], extras: readonly number[] = []): HeatmapMatrix {
  const opens = (line: number, across: number) => {
    const from = groups.get(line);
    return from !== undefined && grouped.indexOf(across) >= from;
  };
  const matrix: HeatmapMatrix = {};
  for (const row of range(2, gridSide)) {
    matrix[row] = {};
    for (const column of range(2, gridSide)) {
      matrix[row][column] = {
        data: 0,
        ...(opens(row, column) && { top: true }),
        ...(opens(column, row) && { left: true }),
      };
    }
  }
  const row = (columns: readonly number[]) =>
    Object.fromEntries(columns.map((column): [number, HeatmapCell] => [column, { data: 0 }]));
  for (const table of smallTables) Object.assign(matrix[table], row(extras));
  for (const extra of extras) matrix[extra] = row(smallTables);
  return matrix;
}

/** The part of a heat map with factors up to 20, as one row for each right factor. */
function gridRows(map: Heatmap): (number | number[])[][] {
  const values = Object.values(map).slice(0, gridSize);
  const side = Math.round(Math.sqrt(values.length));
  return range(0, side - 1).map((row) => values.slice(row * side, (row + 1) * side));
}

/** Clears the left factor 20 in place if only a single fact has a value there, for that value is a mistake. */
function removeUnwanted20(rows: (number | number[])[][]): void {
  if (rows.length !== gridSide) return;
  const filled = rows.filter((row) => row[gridSide - 1] !== undefined && row[gridSide - 1] !== 0);
  if (filled.length === 1) filled[0][gridSide - 1] = 0;
}

/** The matrix of a pupil's heat map on one day. Its rows are the left factors, its columns the right ones. */
export function createMatrixForHeatmapDay(
  map: Heatmap,
  grouped: readonly number[],
  extras: readonly number[] = [],
): HeatmapMatrix {
  const matrix = createBaseMatrix(grouped, extras);
  fillGrid(matrix, gridRows(map));
  forExtraFacts(extras, (left, right) => {
    const cell = matrix[left]?.[right];
    const value = (map as FlatHeatmap)[factIndex(left, right)];
    if (cell && value != null) cell.data = value;
  });
  return matrix;
}

/** The matrix of a pupil's latest answer times, with all extra tables. */
export function createMatrixForGarageQuestions(cache: QuestionCache | null | undefined): HeatmapMatrix {
  const map = cache ?? {};
  const matrix = createBaseMatrix([], extraTables);
  const rows = gridRows(Object.fromEntries(Object.entries(map).filter(([key]) => Number(key) < gridSize)));
  removeUnwanted20(rows);
  fillGrid(matrix, rows);
  if (Object.keys(map).some((key) => Number(key) >= gridSize)) {
    forExtraFacts(extraTables, (left, right) => (matrix[left][right].data = map[factIndex(left, right)]));
  }
  return matrix;
}

/** The matrix of a whole class, with mean times. Here rows are the right factors and columns the left ones. */
export function buildBandHeatmap(
  pupils: readonly { qch: Heatmap; details: object }[],
  grouped: readonly number[],
): HeatmapMatrix {
  const matrix = createBaseMatrix(grouped);
  for (const { qch, details } of pupils) {
    const rows = gridRows(qch);
    removeUnwanted20(rows);
    for (const a of range(2, rows.length)) {
      for (const b of range(2, rows.length)) {
        const cell = matrix[a]?.[b];
        if (!cell) continue;
        cell.log ??= [];
        cell.sum ??= 0;
        cell.count ??= 0;
        const time = Number(rows[a - 1][b - 1]) || 0;
        if (!time) continue;
        cell.sum += time;
        cell.count++;
        cell.log.push({ ...details, speed: time });
      }
    }
  }
  for (const row of Object.values(matrix)) {
    for (const cell of Object.values(row)) cell.data = cell.count ? (cell.sum ?? 0) / cell.count : 0;
  }
  return matrix;
}

/** Whether the pupil has answered anything beyond the 12 times table. */
export const isFullHeatmap = (matrix: HeatmapMatrix): boolean =>
  range(2, gridSide).some((row) =>
    range(2, gridSide).some((column) => {
      const data = matrix[row]?.[column]?.data;
      return Math.max(row, column) > 12 && (Array.isArray(data) ? data.length > 0 : !!data);
    }),
  );

function fillGrid(matrix: HeatmapMatrix, rows: (number | number[])[][]): void {
  for (const left of range(2, rows.length)) {
    for (const right of range(2, rows.length)) {
      const cell = matrix[left]?.[right];
      if (cell) cell.data = rows[right - 1][left - 1];
    }
  }
}

function forExtraFacts(extras: readonly number[], visit: (left: number, right: number) => void): void {
  for (const small of smallTables) {
    for (const extra of extras) {
      visit(small, extra);
      visit(extra, small);
    }
  }
}
