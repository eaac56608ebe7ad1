import type { Pages } from '#app/shell/routes/tables/page-table';

/** Tournaments across schools, as those who take part see them. */
export const tournamentsPages: Pages = {};
