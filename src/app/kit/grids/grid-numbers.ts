import type { DataTypeDefinitions } from 'ag-grid-community';
import type { LocaleService } from '#app/kit/pipes/locale.service';

export const numericColumn = { cellClass: 'numeric', headerClass: 'ag-right-aligned-header' };

/** The decimals that a value needs, two at most. */
function decimalsOf(value: unknown): number {
  if (typeof value !== 'number' || !Number.isFinite(value)) return 0;
  const hundredths = Math.round(value * 100);
  return hundredths % 10 ? 2 : hundredths % 100 ? 1 : 0;
}

/**
 * How a grid writes a column of numbers that has no formatter: all with the decimals that the longest needs. Digits are
 * not grouped, since the column may hold ids or years.
 */
export function numberDataType(locale: LocaleService, rows: () => readonly object[]): DataTypeDefinitions {
  const known = new WeakMap<readonly object[], Map<string, number>>();
  const decimalsIn = (list: readonly object[], field: string): number => {
    const columns = known.get(list) ?? new Map<string, number>();
    known.set(list, columns);
    const decimals =
      columns.get(field) ?? list.reduce((most, row) => Math.max(most, decimalsOf(Reflect.get(row, field))), 0);
    columns.set(field, decimals);
    return decimals;
  };
  return {
    number: {
      baseDataType: 'number',
      extendsDataType: 'number',
      columnTypes: 'numeric',
      valueFormatter: ({ value, colDef }) => {
        if (typeof value !== 'number') return String(value ?? '');
        // An edited cell may need more than its column had.
        return locale.figure(value, Math.max(decimalsIn(rows(), colDef.field ?? ''), decimalsOf(value)), false);
      },
    },
  };
}
