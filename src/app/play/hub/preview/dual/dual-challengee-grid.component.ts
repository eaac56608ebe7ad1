/*
 * Draws one toggle button per user and reports taps, but keeps no selection. The parent works out
 * what a tap changes and passes the new `selectedUsers` back, from which `aria-pressed` and
 * thereby the colours follow. A tap on a person emits a list of one; the button for a whole class
 * emits all users, so the parent handles both alike.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NameFormatterService } from '#app/core/domain/names/name-formatter.service';
import { AppStore } from '#app/core/state/app.store';

/** A possible opponent. */
export interface VorlslamCompetitor {
  /**
   * Must be unique within a grid, which tracks its buttons by it.
   */
  id: number;
  name: string;
  name_last?: string | null;
}

/** Shows opponents to choose by a tap. */
@Component({
  selector: 'qlv-dual-challengee-grid',
  imports: [TranslatePipe],
  template: `
    @if (title(); as key) {
      <h3>{{ key | translate }}</h3>
    }
    @if (store.isManager && isBandGrid() && users().length) {
      <button type="button" class="all" [attr.aria-pressed]="allUsersSelected()" (click)="toggled.emit(users())">
        {{ 'COMMON.selectAll' | translate }}
      </button>
    }
    <div class="grid">
      @for (user of users(); track user.id) {
        <button type="button" [attr.aria-pressed]="isSelected(user)" (click)="toggled.emit([user])">
          {{ names.getName2(user) }}
        </button>
      }
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
    }
    .grid {
      display: grid;
      grid-template-columns: repeat(2, minmax(0, 1fr));
      gap: var(--space-2);
    }
    button {
      min-block-size: 3.25rem;
      padding: var(--space-1) var(--space-2);
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
      background: var(--surface-soft);
      color: var(--on-surface-soft);
      overflow-wrap: anywhere;
      cursor: pointer;
    }
    [aria-pressed='true'] {
      background: var(--accent);
      color: var(--on-accent);
      font-weight: 700;
    }
  `,
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class DualChallengeeGridComponent {
  protected readonly store = inject(AppStore);
  protected readonly names = inject(NameFormatterService);

  readonly users = input.required<readonly VorlslamCompetitor[]>();
  /** Translation key. */
  readonly title = input<string>();
  readonly selectedUsers = input<readonly VorlslamCompetitor[]>([]);
  /**
   * Lets managers choose the whole class at once; other users don't get that button.
   */
  readonly isBandGrid = input(false);
  /** Opponents who were tapped, whether to choose them or to give them up. */
  readonly toggled = output<readonly VorlslamCompetitor[]>();

  /**
   * With two of three chosen this is false. It is true for an empty list, but then the button
   * isn't shown.
   */
  protected readonly allUsersSelected = computed(() => this.users().every((user) => this.isSelected(user)));

  protected isSelected(user: VorlslamCompetitor): boolean {
    // Compares ids and not objects, since the same person may come from two separate loads.
    // `Number` makes "12" and 12 equal.
    return this.selectedUsers().some(({ id }) => Number(id) === Number(user.id));
  }
}
