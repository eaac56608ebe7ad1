/** Whoever has only one name has null for the other in the service's records. A text would show that as a word. */
export const withBothNames = <T extends { first_name?: string; last_name?: string }>(person: T): T => ({
  ...person,
  first_name: person.first_name ?? '',
  last_name: person.last_name ?? '',
});
