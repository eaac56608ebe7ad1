/*
 * Lists the links of one panel, then its sections, whose links are left out of the page while a
 * section is collapsed. The panel arrives from the parent and is not copied here. Folding a
 * section and choosing a link both go through NavStateService, which holds the state, and a choice
 * is logged first.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { NavClickService } from '#app/shell/nav/nav-click.service';
import { NavStateService, type NavLink, type NavPanel } from '#app/shell/nav/nav-state.service';
import { NavService } from '#app/shell/nav/nav.service';

/** The classes, or the fixed links, of the page that a menu entry leads to. */
@Component({
  selector: 'qlv-second-nav',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    <nav [attr.aria-label]="'MENU.classes' | translate">
      @for (link of panel().links; track link.id) {
        <button type="button" class="item" [attr.aria-current]="link.active ? 'page' : null" (click)="choose(link)">
          {{ link.isKey ? (link.label | translate) : link.label }}
        </button>
      }
      @for (section of panel().sections; track section.id) {
        @if (section.collapsible) {
          <button
            type="button"
            class="title"
            [attr.aria-expanded]="!section.collapsed"
            (click)="state.toggleSection(panel().id, section, !section.collapsed)"
          >
            {{ section.title | translate }}
            <dv-icon class="mark" fontIcon="keyboard_arrow_down" [class.open]="!section.collapsed" />
          </button>
        } @else {
          <h2 class="title">{{ section.title | translate }}</h2>
        }
        @if (!section.collapsed) {
          @for (link of section.links; track link.id) {
            <button type="button" class="item" [attr.aria-current]="link.active ? 'page' : null" (click)="choose(link)">
              {{ link.label }}
              @if (link.icon) {
                <dv-icon class="mark" [fontIcon]="link.icon" [isSolid]="true" [size]="18" />
              }
            </button>
          }
        }
      }
    </nav>
  `,
  styleUrl: './second-nav.component.scss',
})
export class SecondNavComponent {
  /**
   * Required, because the template reads its links, its sections and its id without a fallback.
   * The id goes along with each fold, to tell the state service which panel the section belongs
   * to.
   */
  readonly panel = input.required<NavPanel>();

  protected readonly state = inject(NavStateService);
  private readonly clicks = inject(NavClickService);
  private readonly nav = inject(NavService);

  protected choose(link: NavLink): void {
    // May find no parents. The entry is then logged under 'qlvo' with both parent keys undefined,
    // and the link still opens.
    const parents = this.nav.resolveNavParents(link.data);
    this.clicks.log({
      level: 'l3',
      surface: 'second_nav',
      service: parents?.service ?? 'qlvo',
      key: link.analyticsKey,
      parentKey: parents?.l2Key,
      grandparentKey: parents?.l1Key,
    });
    // Comes after the log, so the entry is written before the selection can change any state.
    // Nothing here waits for the result.
    void this.state.selectLink(link);
  }
}
