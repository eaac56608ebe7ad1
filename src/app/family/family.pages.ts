import type { Pages } from '#app/shell/routes/tables/page-table';

/** The pages of families and tutors. */
export const familyPages: Pages = {};
