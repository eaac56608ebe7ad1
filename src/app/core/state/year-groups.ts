export interface YearGroup {
  name: string;
  /** The year group's name on the server. */
  db_val: string;
  /** The year group's number, from 0 to 12. Filters use it. */
  value: number;
  /** Names the year in routes and keys. */
  slug: string;
}

export const yearGroups = (): YearGroup[] =>
  Array.from({ length: 13 }, (_, value) => ({
    name: value === 12 ? 'Year 12+' : `Year ${value}`,
    db_val: `Year ${value}`,
    value,
    slug: `year_${value}`,
  }));
