import type { Pages } from '#app/shell/routes/tables/page-table';

/** Battles within a school. */
export const competitionsPages: Pages = {};
