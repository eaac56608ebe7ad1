import type { Type } from '@angular/core';

/** A tool with its tab. */
export interface ToolTab {
  label: string;
  /** Loads the tool's component. It is made anew each time its tab is chosen. */
  load: () => Promise<Type<unknown>>;
  /** Name of the tool's input that takes the id of a user from the address. */
  userIdInput?: string;
  /** Name of the tool's input that takes the id of an organisation from the address. */
  orgIdInput?: string;
}

/** The staff's tools in the order of their tabs. Addresses name a tab by its label, so don't change the labels. */
export const toolTabs: readonly ToolTab[] = [
  {
    label: 'User',
    load: () =>
      import('#app/staff/users/lookup/admin-user-page.component').then((module) => module.AdminUserPageComponent),
  },
  {
    label: 'User Health',
    load: () =>
      import('#app/staff/users/health/admin-user-health.component').then((module) => module.AdminUserHealthComponent),
    userIdInput: 'deepLinkUserId',
  },
  {
    label: 'Digital Wellbeing',
    load: () =>
      import('#app/staff/wellbeing/admin-class-wellbeing.component').then(
        (module) => module.AdminClassWellbeingComponent,
      ),
    orgIdInput: 'initialOrgId',
  },
  {
    label: 'Battles',
    load: () => import('#app/staff/games/admin-battles.component').then((module) => module.AdminBattlesComponent),
  },
  {
    label: 'Hacking',
    load: () =>
      import('#app/staff/anti-cheat/admin-anti-cheat.component').then((module) => module.AdminAntiCheatComponent),
  },
  {
    label: 'Jamming',
    load: () =>
      import('#app/staff/games/admin-jamming-games.component').then((module) => module.AdminJammingGamesComponent),
  },
  {
    label: 'Feature Calculator',
    load: () =>
      import('#app/staff/features/admin-feature-calculator.component').then(
        (module) => module.AdminFeatureCalculatorComponent,
      ),
  },
  {
    label: 'Daystat',
    load: () => import('#app/staff/upkeep/admin-daystat.component').then((module) => module.AdminDaystatComponent),
  },
  {
    label: 'Purchases',
    load: () =>
      import('#app/staff/purchases/list/admin-purchases.component').then((module) => module.AdminPurchasesComponent),
  },
  {
    label: 'Email Preview',
    load: () =>
      import('#app/staff/purchases/mail-preview/admin-email-preview.component').then(
        (module) => module.AdminEmailPreviewComponent,
      ),
  },
  {
    label: 'Avatar Stats',
    load: () =>
      import('#app/staff/games/admin-avatar-stats.component').then((module) => module.AdminAvatarStatsComponent),
  },
  {
    label: 'Queues',
    load: () => import('#app/staff/queues/admin-queues.component').then((module) => module.AdminQueuesComponent),
  },
  {
    label: 'Trusts',
    load: () => import('#app/staff/upkeep/admin-trusts.component').then((module) => module.AdminTrustsComponent),
  },
  {
    label: 'Record Playwright Test',
    load: () =>
      import('#app/staff/upkeep/playwright-recorder.component').then((module) => module.PlaywrightRecorderComponent),
  },
  {
    label: 'DB Orphan Audit',
    load: () =>
      import('#app/staff/audits/admin-orphan-audit.component').then((module) => module.AdminOrphanAuditComponent),
  },
];
