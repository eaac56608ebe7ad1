/** What a screen hands to a CSV button. */
export interface CsvDownloadSettings<Row extends object = object> {
  /** The screen makes the file itself, and the button only reports the press. */
  useApi?: boolean;
  data?: readonly Row[];
  /** File name, or the key of a text that gives it. */
  title?: string;
  titleT8nParams?: Record<string, unknown>;
  /** Field names or dotted paths, in order. */
  cols?: readonly string[];
  /** Header texts, one for each column. */
  colsDisplayNames?: readonly string[];
  /** The staff audit log notes that the data of these users left the system. */
  logTeacherAction?: { category: string; userIds: readonly number[] };
}
