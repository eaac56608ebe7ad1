/** What a screen hands to a CSV button. */
export interface CsvDownloadSettings<Row extends object = object> {
  /** The screen makes the file itself; the button only tells it. */
  useApi?: boolean;
  data?: readonly Row[];
  /** File name, or the key of a text that gives it. */
  title?: string;
  titleT8nParams?: Record<string, unknown>;
  /** Field names or dotted paths, in order. */
  cols?: readonly string[];
  /** Header texts, one for each column. */
  colsDisplayNames?: readonly string[];
  /** Whose data leaves the system, for the staff audit log. */
  logTeacherAction?: { category: string; userIds: readonly number[] };
}
