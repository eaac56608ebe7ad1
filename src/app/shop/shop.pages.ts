import type { Pages } from '#app/shell/routes/tables/page-table';

/** The avatar shop and the bands. */
export const shopPages: Pages = {};
