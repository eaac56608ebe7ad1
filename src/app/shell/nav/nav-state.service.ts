/*
 * Derives what stands beside a teacher's page from the store's second-navigation fields, which
 * `NavService` fills on navigation. `panels` gives no panel or exactly one, and fixed links win
 * over class lists. Each link carries its address, its name for the click log and whether the
 * current address lies at or below it. Only the folding of sections is kept here, apart from the
 * panels, because they are built anew with each computation.
 */
import { computed, inject, Service, signal } from '@angular/core';
import { Router } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { currentAddress, isAtOrBelow } from '#app/shell/routes/current-address';

/** Panels of the second-level navigation. */
const NavPanelId = { Classes: 'classes', StaticLinks: 'static-links' } as const;
type NavPanelId = (typeof NavPanelId)[keyof typeof NavPanelId];

export interface NavLink {
  id: string;
  /** A translation key where `isKey` is set, as on the "all" button and on fixed links; else a name. */
  label: string;
  isKey?: boolean;
  icon?: string;
  intercomTarget?: string;
  active: boolean;
  /** The address that the link leads to. */
  data: string;
  /** Name in the log for a click on the link. */
  analyticsKey: string;
}

interface NavSection {
  id: 'maths' | 'pastoral' | 'yeargroups';
  title: string;
  collapsible: boolean;
  collapsed: boolean;
  links: NavLink[];
}

export interface NavPanel {
  id: NavPanelId;
  links: NavLink[];
  sections: NavSection[];
}

/** What stands beside a teacher's page: its fixed links, or the lists of classes. */
@Service()
export class NavStateService {
  private readonly router = inject(Router);
  private readonly store = inject(AppStore);
  /**
   * Holds just the sections that someone has folded or unfolded, under keys such as
   * `classes:maths`. A missing key means the section's own default, so emptying the record
   * restores all defaults.
   */
  private readonly collapsedById = signal<Readonly<Record<string, boolean>>>({});

  readonly currentUrl = currentAddress();

  readonly panels = computed<NavPanel[]>(() => {
    const { showSecondNav, secondNavStaticLinks } = this.store;
    if (!showSecondNav) return [];
    return [secondNavStaticLinks?.length ? this.staticPanel() : this.classPanel()];
  });

  async selectLink(link: NavLink): Promise<void> {
    // The address replaces the path but the query stays, so a choice such as `?t=today` survives a
    // change of class.
    if (link.data) await this.router.navigate([link.data], { queryParamsHandling: 'preserve' });
  }

  toggleSection(panelId: NavPanel['id'], section: NavSection, collapsed: boolean): void {
    // The key must match the one that `section` reads. A new object is needed, since a signal
    // ignores a value that is identical to the old one.
    this.collapsedById.update((folded) => ({ ...folded, [`${panelId}:${section.id}`]: collapsed }));
  }

  /**
   * `NavService.setupSecondNav` calls this, so folds last while the user moves among the classes
   * of one menu entry and end with the next entry that has a list.
   */
  resetCollapse(): void {
    this.collapsedById.set({});
  }

  /** Whether the current page is at the address or below it. */
  isActive(address: string | null | undefined): boolean {
    if (!address) return false;
    return isAtOrBelow(this.currentUrl(), address);
  }

  private staticPanel(): NavPanel {
    // `panels` comes here only after finding at least one fixed link, which is what permits the
    // `!`.
    const links = this.store.secondNavStaticLinks!.map(({ id, label, route, intercomTarget }) =>
      this.link({ id, label, isKey: true, intercomTarget, analyticsKey: intercomTarget ?? `secondnav_${id}` }, route),
    );
    return { id: NavPanelId.StaticLinks, links, sections: [] };
  }

  private classPanel(): NavPanel {
    const { store } = this;
    const all = store.secondNavAllBtn;
    const links = all
      ? [
          this.link(
            { id: 'all', label: all.name, isKey: true, icon: all.icon, analyticsKey: 'secondnav_all' },
            all.route,
          ),
        ]
      : [];
    const { favMathsBands, nonfavMathsBands, favPastoralBands, nonfavPastoralBands } = store;
    // A year named `4` beside `/stats/class` leads to `/stats/class/yeargroups/4`. All years share
    // one log name, so the log doesn't tell them apart.
    const years = store.years.map(({ name }) =>
      this.link(
        { id: name, label: name, analyticsKey: 'secondnav_yeargroup' },
        `${store.secondNavUrl}/yeargroups/${name}`,
      ),
    );
    const sections = [
      this.section('maths', 'COMMON.maths', this.classLinks('maths', favMathsBands, nonfavMathsBands)),
      !store.secondNavHidePastoralClass &&
        this.section('pastoral', 'COMMON.pastoral', this.classLinks('pastoral', favPastoralBands, nonfavPastoralBands)),
      !!store.secondNavYeargroups && this.section('yeargroups', 'COMMON.yeargroups', years, true),
    ];
    // A section is `false` when the menu entry rules it out or it has no links; both kinds drop
    // out here.
    return { id: NavPanelId.Classes, links, sections: sections.filter((section) => section !== false) };
  }

  private classLinks(kind: string, favourites: AppStore['bands'], others: AppStore['bands']): NavLink[] {
    const link = (icon?: string) => (band: NonNullable<AppStore['bands']>[number]) =>
      this.link(
        { id: String(band.id), label: band.name, icon, analyticsKey: `secondnav_class_${kind}` },
        `${this.store.secondNavUrl}/${band.id}`,
      );
    // Favourites come first and bear the star. A list that is not there counts as empty.
    return [...(favourites ?? []).map(link('star')), ...(others ?? []).map(link())];
  }

  private section(id: NavSection['id'], title: string, links: NavLink[], folded = false): NavSection | false {
    // `??` lets a stored `false` win over the default: year groups start folded, and once unfolded
    // they stay open.
    return (
      links.length > 0 && {
        id,
        title,
        collapsible: !this.store.secondNavListHeaderDisableToggle,
        collapsed: this.collapsedById()[`${NavPanelId.Classes}:${id}`] ?? folded,
        links,
      }
    );
  }

  private link(link: Omit<NavLink, 'active' | 'data'>, data: string): NavLink {
    return { ...link, data, active: this.isActive(data) };
  }
}
