import { statsPages } from '#app/stats/stats.pages';
import { shopPages } from '#app/shop/shop.pages';
import { tournamentsPages } from '#app/tournaments/tournaments.pages';
import { competitionsPages } from '#app/competitions/competitions.pages';
import { eventsPages } from '#app/events/events.pages';
import { schoolPages } from '#app/school/school.pages';
import { familyPages } from '#app/family/family.pages';
import { settingsPages } from '#app/settings/settings.pages';
import { commercePages } from '#app/commerce/commerce.pages';
import { staffPages } from '#app/staff/staff.pages';
import { builtPages } from '#app/shell/routes/tables/built-pages';
import type { Pages } from '#app/shell/routes/tables/page-table';

/**
 * Every page that is built. A line in its area's file brings a page to all the addresses that the route tables give it,
 * and into the menus; without the line it is nowhere.
 */
export const appPages: Pages = {
  ...builtPages,
  ...statsPages,
  ...shopPages,
  ...tournamentsPages,
  ...competitionsPages,
  ...eventsPages,
  ...schoolPages,
  ...familyPages,
  ...settingsPages,
  ...commercePages,
  ...staffPages,
};
