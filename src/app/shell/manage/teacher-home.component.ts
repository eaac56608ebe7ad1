/*
 * Shows the menu groups that belong to the address of this page as headed lists of tiles, with the
 * account menu at the end. One component can so serve several home pages: the route's address
 * picks the menus, and NavService.isVisible thins out menus, groups and items. A hint about
 * missing classes appears above the tiles when the store reports none.
 */
import { Component, computed, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';
import type { MenuItem } from '#app/core/state/menus';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { OutsideLinkDirective } from '#app/kit/dv/buttons/outside-link.directive';
import { NavService } from '#app/shell/nav/nav.service';
import { environment } from '#env';

/** The home of school and trust staff: what the menu of their product holds, as tiles. */
@Component({
  selector: 'qlv-teacher-home',
  imports: [DvIconComponent, OutsideLinkDirective, RouterLink, TranslatePipe],
  template: `
    <h1>{{ 'teacherHome.greeting' | translate: { name: store.user?.firstName } }}</h1>
    @if (hasNoClasses()) {
      <p class="paper">
        {{ 'teacherHome.noClasses' | translate }}
        <a [qlvOutsideLink]="helpUrl">{{ 'COMMON.addClasses' | translate }}</a>
      </p>
    }
    @for (group of groups(); track group.title) {
      <h2>{{ group.title | translate }}</h2>
      <ul>
        @for (item of group.items; track item.title) {
          <li>
            @if (item.link.isExternal) {
              <a [qlvOutsideLink]="item.link.url">
                <dv-icon [fontIcon]="item.link.matIcon" [svgIcon]="item.link.icon" [size]="32" />
                {{ item.title | translate }}
              </a>
            } @else {
              <a [routerLink]="item.link.url">
                <dv-icon [fontIcon]="item.link.matIcon" [svgIcon]="item.link.icon" [size]="32" />
                {{ item.title | translate }}
              </a>
            }
          </li>
        }
      </ul>
    } @empty {
      <p class="paper">{{ 'teacherHome.nothingHere' | translate }}</p>
    }
  `,
  styleUrl: './teacher-home.component.scss',
})
export class TeacherHomeComponent {
  protected readonly store = inject(AppStore);
  private readonly nav = inject(NavService);
  /**
   * Rebuilt from the segments of this route alone, so 'qlvo/dashboard' gives
   * '/school/teacher/qlvo/dashboard'. It has to equal a menu's h1.url exactly, or that menu's
   * groups are not shown. Being read from the snapshot, it is fixed when the component is created.
   */
  private readonly address = `/school/teacher/${inject(ActivatedRoute).snapshot.url.join('/')}`;

  protected readonly helpUrl = environment.menuLinks.helpCentreHome;
  /**
   * Demands an empty list, not merely a missing one: while bands is undefined the comparison is
   * false and no hint appears. Trusts never get it.
   */
  protected readonly hasNoClasses = computed(() => {
    const { org, bands } = this.store;
    return !!org && org.type !== OrgKind.Trust && bands?.length === 0;
  });
  protected readonly groups = computed(() => {
    const { manageNav, accountNav } = this.store;
    const menus = manageNav.filter((menu) => menu.h1.url === this.address && this.nav.isVisible(menu));
    // The account menu joins whatever the address is, so it can fill the page even where no menu
    // matches. It is added as a group, since its items are its direct children.
    const groups = [...menus.flatMap((menu) => menu.children), ...(accountNav ? [accountNav] : [])];
    return groups.flatMap((group) => {
      // An empty array makes flatMap leave the entry out, which filters and maps in one pass.
      if (!('children' in group) || !this.nav.isVisible(group)) return [];
      const items = (group.children as MenuItem[]).filter((item) => this.nav.isVisible(item));
      // A visible group is kept even with no items left, so the template's text for an empty page
      // appears only when no group remains.
      return [{ title: group.title, items }];
    });
  });
}
