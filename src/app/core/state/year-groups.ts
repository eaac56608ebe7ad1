export interface YearGroup {
  name: string;
  /** As the server stores it. */
  db_val: string;
  /** As filters use it. */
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
