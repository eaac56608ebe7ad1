/*
 * Builds the column definitions for the grid of suspicious games. Columns that store a code or a
 * time share one helper, which gives the same words to the cell and to its filter, while sorting
 * still uses the stored value. That is why the newest games come first although the times are
 * shown as text.
 */
import type { TranslateService } from '@ngx-translate/core';
import type { ColDef } from 'ag-grid-community';
import type { AntiCheatEventRow } from './anti-cheat-records';
import { gameTypeName, severityKey, timeText } from './anti-cheat-words';

/**
 * With `||`, empty text and 0 become a dash as well as null and undefined; 12 becomes "12".
 */
const orDash = (value?: string | number | null): string => String(value || '—');

/** A column that shows a value in words and is filtered by these words. */
const shownAs = (field: keyof AntiCheatEventRow, format: (value: never) => string): ColDef<AntiCheatEventRow> => ({
  field,
  // `format` is declared to take `never` so that helpers with different parameter types all fit,
  // hence the cast. The compiler therefore doesn't check that a helper suits its field.
  valueFormatter: ({ value }) => format(value as never),
  // Without this the filter would search the stored value: "Arena" would find nothing, as the row
  // holds only `a`.
  filterValueGetter: ({ data }) => format(data?.[field] as never),
});

/** The columns, with their headers in the language of the moment. */
export function antiCheatColumnDefs(translate: TranslateService): ColDef<AntiCheatEventRow>[] {
  const headerName = (key: string): string => translate.instant(`ADMIN_ANTI_CHEAT.columns.${key}`);
  const numberFilter = 'agNumberColumnFilter';
  return [
    {
      ...shownAs('timestamp', timeText),
      headerName: headerName('when'),
      width: 165,
      initialSort: 'desc',
      // Otherwise the grid filters the times as numbers, not by their words.
      cellDataType: false,
    },
    {
      ...shownAs('severity', (value) => translate.instant(severityKey(value))),
      headerName: headerName('signal'),
      width: 130,
      // Uses the stored severity, not the translated word, so the class is the same in each
      // language: "high" gives `signal-high`.
      cellClass: ({ value }) => `signal-${value}`,
    },
    { field: 'headline', headerName: headerName('whatWeFound'), flex: 1, minWidth: 220 },
    { field: 'userId', headerName: headerName('userId'), width: 110, filter: numberFilter },
    { field: 'name', headerName: headerName('name'), width: 160, valueFormatter: ({ value }) => orDash(value) },
    { field: 'username', headerName: headerName('username'), width: 150, valueFormatter: ({ value }) => orDash(value) },
    {
      field: 'orgId',
      headerName: headerName('org'),
      width: 100,
      filter: numberFilter,
      // Changes only what is shown; the number filter still compares the stored id.
      valueFormatter: ({ value }) => orDash(value),
    },
    {
      ...shownAs('gameType', gameTypeName),
      headerName: headerName('game'),
      width: 120,
    },
    { field: 'platform', headerName: headerName('platform'), width: 140 },
    { field: 'browser', headerName: headerName('browser'), width: 140 },
  ];
}
