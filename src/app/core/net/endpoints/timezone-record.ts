export interface TimezoneRecord {
  /** IANA name, such as "Europe/London". */
  value: string;
  /** Short name, such as "GMT". */
  abbr: string;
  /** Hours from UTC; it may be a fraction. */
  offset: number;
  /** Offset and place, such as "(UTC-10:00) Honolulu". */
  text: string;
  /** IANA names of all zones that this entry stands for. */
  utc: string[];
}
