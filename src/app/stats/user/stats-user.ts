/** The user whose statistics are shown. Some calls write the names as `firstName`, others as `first_name`. */
export interface StatsUser {
  id: number;
  first_name?: string | null;
  firstName?: string | null;
  last_name?: string | null;
  lastName?: string | null;
}

export const firstNameOf = (user: StatsUser): string => user.first_name || user.firstName || '';

export const fullNameOf = (user: StatsUser): string =>
  `${firstNameOf(user)} ${user.last_name || user.lastName || ''}`.trim();
