export interface TimezoneRecord {
  /** "Europe/London" */
  value: string;
  /** "GMT" */
  abbr: string;
  /** Hours from UTC, fractions too. */
  offset: number;
  /** "(UTC-10:00) Honolulu" */
  text: string;
  /** The names of the zones that it stands for. */
  utc: string[];
}
