import { inject, Service } from '@angular/core';
import { serverClock } from '#app/core/state/server-clock';
import { FileSaverService } from './file-saver.service';

export type CsvCell = string | number | boolean | null | undefined;

const byteOrderMark = '\uFEFF';
const formulaStart = /^[=+\-@\t\r\n]/;
/**
 * Matches ="…" around letters, digits and the marks of dates. Spreadsheet programs keep such a cell as text, and it
 * runs nothing.
 */
const safeExcelText = /^="[A-Za-z0-9 /:-]*"$/;
const month =
  '(jan(uary)?|feb(ruary)?|mar(ch)?|apr(il)?|may|june?|july?|aug(ust)?|sept?(ember)?|oct(ober)?|nov(ember)?|dec(ember)?)';
/**
 * Matches what spreadsheet programs would change: the classes "3/4", "1-2", "5E1", "4 P" and "Mar 3", and the PIN
 * "0123".
 */
const misread = new RegExp(
  `^(\\d{1,2}([/-]\\d{1,2}){1,2}|\\d+e\\d+|0\\d+|\\d{1,2} [ap]m?|${month}[ /-]?\\d{1,2}|\\d{1,2}[ /-]?${month})$`,
  'i',
);

/** Writes rows as comma-separated text that spreadsheet programs open correctly and without running formulas. */
@Service()
export class CsvExport {
  private readonly files = inject(FileSaverService);

  /**
   * Saves records as a file; rejects when it could not be saved.
   * @param columns field names or dotted paths; by default the fields of the first record
   * @param headers by default the columns, without what stands before the first dot
   */
  async downloadCsv(
    records: readonly object[],
    fileName: string,
    columns?: readonly string[],
    headers?: readonly string[],
  ): Promise<void> {
    const paths = columns ?? Object.keys(records[0] ?? {});
    if (!paths.length) return;
    const header =
      headers?.map(quoteHeader) ?? paths.map((path) => escapeCommaValues(path.slice(path.indexOf('.') + 1)));
    const lines = records.map((record) => paths.map((path) => escapeCommaValues(getPropValue(record, path))).join(','));
    await this.downloadBlob([header.join(','), ...lines].join('\r\n'), withCsvEnding(fileName));
  }

  /** Saves a text that is already comma-separated. */
  downloadBlob(text: string, fileName: string): Promise<void> {
    return this.files.save(new Blob([byteOrderMark + text], { type: 'text/csv;charset=utf-8' }), fileName);
  }

  static generateCsv(headers: readonly string[], rows: readonly (readonly CsvCell[])[]): string {
    return [headers, ...rows].map((cells) => cells.map(escapeCommaValues).join(',')).join('\n');
  }

  /**
   * Writes a date or a code as ="…", so that spreadsheet programs don't read it as a number. Gives an empty text for a
   * missing value.
   */
  static excelText(value: CsvCell): string {
    return value ? `="${value}"` : '';
  }

  /** Gives a text that spreadsheet programs neither run nor take for a date or a number. */
  static keepText(text: string): string {
    if (safeExcelText.test(text)) return text;
    return misread.test(text) ? this.excelText(text) : this.sanitizeFormulaInjection(text);
  }

  static sanitizeFormulaInjection(text: string): string {
    return formulaStart.test(text) ? `'${text}` : text;
  }

  /** Today in UTC, for file names. */
  static dateStamp(): string {
    return new Date(serverClock.now()).toISOString().slice(0, 10);
  }
}

function getPropValue(record: unknown, path: string): unknown {
  const dot = path.indexOf('.');
  if (dot < 0) return (record as Record<string, unknown>)[path];
  const child = (record as Record<string, unknown>)[path.slice(0, dot)];
  return child ? getPropValue(child, path.slice(dot + 1)) : child;
}

function escapeCommaValues(value: unknown): string {
  if (typeof value === 'number') return String(value);
  const text = CsvExport.keepText(String(value ?? ''));
  if (safeExcelText.test(text)) return text;
  return /[,"\r\n]/.test(text) ? quote(text) : text;
}

function quoteHeader(header: string): string {
  return safeExcelText.test(header) ? header : quote(CsvExport.sanitizeFormulaInjection(header));
}

function quote(text: string): string {
  return `"${text.replaceAll('"', '""')}"`;
}

function withCsvEnding(fileName: string): string {
  const name = fileName.replaceAll('/', '_');
  if (/\.csv$/i.test(name)) return name;
  return `${name.replace(/^([^.]+)\.(txt|xlsx?|tsv)$/i, '$1')}.csv`;
}
