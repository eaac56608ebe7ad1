/*
 * Decides which tabs of the tournaments page a user gets and which help address belongs to each.
 * Fixed tabs come from one table, filtered by permission and by the kind of organisation, while
 * event tabs have a condition of their own. The functions keep no state and read the store on each
 * call.
 */
import type { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';
import { PermissionId } from '#app/core/state/permission-id';
import { environment } from '#env';

/** The tabs' names in addresses, which are the same in every language. */
export const TabSlugs = {
  battles: 'vivovo-vo-vuz-udore',
  vorlSlams: 'vorl-slams',
  topOfTheVorls: 'rad-ad-ida-vezaz',
} as const;

interface FixedTab {
  slug: string;
  /** Key of the tab's title. */
  label: string;
  permission: PermissionId;
  /**
   * Left out, it means no: a trust gets only the tabs that set it.
   */
  forTrusts?: boolean;
}

const fixedTabs: readonly FixedTab[] = [
  {
    slug: TabSlugs.battles,
    label: 'manageQlvoOnlineTournaments.battleOfTheBands',
    permission: PermissionId.BattleOfTheBands,
  },
  { slug: TabSlugs.vorlSlams, label: 'manageQlvoOnlineTournaments.vorlSlams', permission: PermissionId.VorlSlams },
  {
    slug: TabSlugs.topOfTheVorls,
    label: 'manageQlvoOnlineTournaments.topOfTheVorls',
    permission: PermissionId.TopOfTheVorls,
    forTrusts: true,
  },
];

export const isTrust = (store: AppStore): boolean => store.org?.type === OrgKind.Trust;

/**
 * Keeps the table's order. With all three permissions, a school gets three tabs and a trust only
 * the last.
 */
export const fixedTabsOf = (store: AppStore): FixedTab[] =>
  fixedTabs.filter(({ permission, forTrusts }) => store.hasPermission(permission) && (forTrusts || !isTrust(store)));

export const hasEventTabs = (store: AppStore): boolean =>
  store.hasPermission(PermissionId.CustomCompetitions) && !isTrust(store);

/** The address of the tab's help article. Empty if there is none. */
export function helpUrlOf(store: AppStore, slug: string | undefined): string {
  // A trust gets its own address whatever the slug. An event's slug or undefined falls through to
  // the empty string.
  const { trusts, battles, topOfTheVorls } = environment.tournamentHelp;
  if (isTrust(store)) return trusts;
  if (slug === TabSlugs.battles) return battles;
  return slug === TabSlugs.topOfTheVorls ? topOfTheVorls : '';
}
