import type { Pages } from '#app/shell/routes/tables/page-table';

/** Statistics, reports and certificates. */
export const statsPages: Pages = {};
