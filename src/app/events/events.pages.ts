import type { Pages } from '#app/shell/routes/tables/page-table';

/** Making and running tournaments across schools. */
export const eventsPages: Pages = {};
