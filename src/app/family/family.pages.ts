import type { Pages } from '#app/shell/routes/tables/page-table';

/** The pages of families and tutors. */
export const familyPages: Pages = {
  FamilySettingsComponent: {
    loadComponent: () =>
      import('./settings/family-settings.component').then((module) => module.FamilySettingsComponent),
  },
};
