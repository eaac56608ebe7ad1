/*
 * Builds the teacher's side menu from the store: menus, their groups and the items in them, each
 * passed through NavService.isVisible, with the account menu prepared separately. Which group is
 * unfolded is kept in NavService, while the highlight follows the current address in
 * NavStateService. A chosen item is logged and then announced to the parent; moving to the page is
 * not done in this class.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import type { MenuGroup, MenuItem, MenuSection } from '#app/core/state/menus';
import { menuServiceLabel } from '#app/core/state/page-address';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { findOwner } from '#app/shell/nav/menu-lookup';
import { NavClickService } from '#app/shell/nav/nav-click.service';
import { NavStateService } from '#app/shell/nav/nav-state.service';
import { NavService } from '#app/shell/nav/nav.service';

/** The menus of the teacher's pages, as far as the user may see them. */
@Component({
  selector: 'qlv-side-nav',
  imports: [DvIconComponent, NgTemplateOutlet, RouterLink, TranslatePipe],
  templateUrl: './side-nav.component.html',
  styleUrl: './side-nav.component.scss',
})
export class SideNavComponent {
  readonly clicked = output<void>();

  protected readonly nav = inject(NavService);
  private readonly clicks = inject(NavClickService);
  private readonly state = inject(NavStateService);
  private readonly store = inject(AppStore);

  protected readonly menus = computed(() =>
    this.store.manageNav
      .filter((menu) => this.nav.isVisible(menu))
      .map((menu) => ({ ...menu, groups: this.groups(menu) })),
  );
  /**
   * Null when there is no account menu or when none of its items is visible, so the template can
   * drop the whole block instead of showing a bare heading.
   */
  protected readonly account = computed(() => {
    const menu = this.store.accountNav;
    const items = menu?.children.filter((item) => this.nav.isVisible(item)) ?? [];
    return menu && items.length ? { ...menu, items } : null;
  });
  /**
   * The address of the item that owns the current page, or undefined when no menu item claims it.
   */
  private readonly current = computed(() => findOwner(this.store.manageNav, this.state.currentUrl())?.item.link.url);

  protected isOpen(group: MenuGroup): boolean {
    return this.nav.openSection() === group.slug;
  }

  /**
   * The signal holds a single slug, so opening one group closes the one that was open, and null
   * closes them all.
   */
  protected toggle(group: MenuGroup): void {
    this.nav.openSection.set(this.isOpen(group) ? null : group.slug);
  }

  protected isCurrent({ link }: MenuItem): boolean {
    // An exact item ignores the query and the fragment: '/a?x=1#top' is compared as '/a', but
    // '/a/b' does not match.
    if (link.exact) return this.state.currentUrl().split(/[?#]/)[0] === link.url;
    // The owner decides when there is one, so a second item whose address also fits is not marked
    // beside it. The looser check counts only when no item owns the page.
    return this.current() === link.url || (!this.current() && this.state.isActive(link.url));
  }

  protected choose(item: MenuItem, menu: MenuSection, group?: MenuGroup): void {
    // An item of the account menu has no group, and its parentKey is then undefined rather than a
    // header key.
    this.clicks.log({
      level: 'l2',
      surface: 'side_nav',
      service: menuServiceLabel(menu.slug),
      key: item.intercomTarget ?? item.title,
      parentKey: group && `header_${group.intercomTarget ?? group.slug}`,
    });
    this.clicked.emit();
  }

  /**
   * Drops children that have no children of their own. A visible group whose items are all hidden
   * stays in the result with an empty list.
   */
  private groups(menu: MenuSection): { group: MenuGroup; items: MenuItem[] }[] {
    return menu.children
      .filter((group): group is MenuGroup => 'children' in group && this.nav.isVisible(group))
      .map((group) => ({ group, items: group.children.filter((item) => this.nav.isVisible(item)) }));
  }
}
