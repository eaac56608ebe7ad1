/*
 * Maps the names of page components to loaders. Each loader imports its module dynamically and
 * picks the component class from it, so reading this table runs no page code: a page is fetched
 * when its loader is called.
 */
import type { Pages } from '#app/shell/routes/tables/page-table';

/** The pages of families and tutors. */
export const familyPages: Pages = {
  FamilySettingsComponent: {
    loadComponent: () =>
      import('./settings/family-settings.component').then((module) => module.FamilySettingsComponent),
  },
  FamilyPageComponent: {
    loadComponent: () => import('./manage/family-page.component').then((module) => module.FamilyPageComponent),
  },
  FamilyPortalComponent: {
    loadComponent: () => import('./portal/family-portal.component').then((module) => module.FamilyPortalComponent),
  },
  HelpComponent: { loadComponent: () => import('./help/help.component').then((module) => module.HelpComponent) },
  TransferComponent: {
    loadComponent: () => import('./transfer/transfer.component').then((module) => module.TransferComponent),
  },
};
