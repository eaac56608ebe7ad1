/*
 * Offers the sort keys that its parent allows and hands the chosen one back through a two-way
 * binding. It sorts nothing itself: the parent reads the key and orders its own list. A click on
 * an entry sets the key, and the entry that equals it is marked as checked.
 */
import { Component, input, model, viewChild } from '@angular/core';
import { MatMenuModule, MatMenuTrigger } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { FocusTrapEscapeDirective } from '#app/kit/focus/focus-trap-escape.directive';
import type { SortKey } from '#app/shop/data/shop-lists';

/**
 * The Record type demands an entry for every sort key, so a new key doesn't compile until it has a
 * label here. "created" and "date" look the same in the menu, so a list should offer just one of
 * them.
 */
const entries: Record<SortKey, { label: string; svgIcon?: string; fontIcon?: string }> = {
  purchased: { label: 'SHOP.sort.purchaseDate', svgIcon: 'calendar' },
  name: { label: 'SHOP.sort.alphabetical', fontIcon: 'sort_by_alpha' },
  created: { label: 'SHOP.sort.newest', svgIcon: 'calendar' },
  date: { label: 'SHOP.sort.newest', svgIcon: 'calendar' },
  coins: { label: 'COMMON.cost', svgIcon: 'credit-card' },
};

/** The button that sorts a list of items, with its menu. */
@Component({
  selector: 'qlv-shop2-sort-menu',
  imports: [DvIconComponent, FocusTrapEscapeDirective, MatMenuModule, TranslatePipe],
  template: `
    <button
      #button
      type="button"
      class="icon-button bg-accent-5"
      [attr.aria-label]="'SHOP.sortItems' | translate"
      [disabled]="disabled()"
      [matMenuTriggerFor]="menu"
    >
      <dv-icon svgIcon="filter_list" />
    </button>
    <mat-menu #menu xPosition="before" [aria-label]="'SHOP.sort.title' | translate">
      <div qlvFocusTrapEscape [class.plain]="plain()" [escapeTo]="button" [onEscape]="close">
        <p class="text-dim" aria-hidden="true">{{ 'SHOP.sort.title' | translate }}</p>
        @for (key of keys(); track key) {
          @let entry = entries[key];
          <button
            mat-menu-item
            type="button"
            role="menuitemradio"
            [attr.aria-checked]="key === chosen()"
            (click)="chosen.set(key)"
          >
            <span class="entry">
              @if (!plain()) {
                <dv-icon [svgIcon]="entry.svgIcon" [fontIcon]="entry.fontIcon" />
              }
              {{ entry.label | translate }}
            </span>
          </button>
        }
      </div>
    </mat-menu>
  `,
  styles: `
    .icon-button {
      background: var(--accent);
      color: var(--on-accent);

      &:disabled {
        opacity: 0.4;
        cursor: default;
      }
    }
    p {
      margin: 0 0 var(--space-1);
      font-size: var(--text-sm);
      text-align: center;
    }
    .entry {
      display: flex;
      align-items: center;
      gap: var(--space-1);
    }
    .plain .entry {
      justify-content: center;
    }
    button[mat-menu-item][aria-checked='true'] {
      --mat-menu-item-label-text-color: var(--on-accent);
      --mat-menu-item-icon-color: var(--on-accent);
      --mat-menu-item-hover-state-layer-color: var(--accent);
      --mat-menu-item-focus-state-layer-color: var(--accent);
      background: var(--accent);
    }
  `,
})
export class Shop2SortMenuComponent {
  /**
   * The menu shows the keys in this order. Each may appear once, because the entries are tracked
   * by their key.
   */
  readonly keys = input.required<readonly SortKey[]>();
  /**
   * The parent must bind a value, which is the entry checked at first. If it isn't among the keys,
   * no entry is checked.
   */
  readonly chosen = model.required<SortKey>();
  /**
   * Blocks the button that opens the menu. The chosen key is kept.
   */
  readonly disabled = input(false);
  /** Shows the menu without icons. */
  readonly plain = input(false);

  /**
   * Can be read only once the view exists, which holds for close because it is first called from
   * the open menu.
   */
  private readonly trigger = viewChild.required(MatMenuTrigger);
  /**
   * Templates reach members of the class but not constants of the module, hence this field.
   */
  protected readonly entries = entries;
  /**
   * An arrow function, since the template passes it on as a value to be called later. A method
   * would lose its "this" on the way.
   */
  protected readonly close = () => this.trigger().closeMenu();
}
