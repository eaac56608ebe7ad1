import type { Pages } from '#app/shell/routes/tables/page-table';

/** Trials, subscriptions and seats. */
export const commercePages: Pages = {};
