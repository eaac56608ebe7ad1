import type { Pages } from '#app/shell/routes/tables/page-table';

/** Trials, subscriptions and seats. */
export const commercePages: Pages = {
  subscriptionRoutes: {
    loadChildren: () => import('./subscriptions/subscription.routes').then((module) => module.routes),
  },
};
