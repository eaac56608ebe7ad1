import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { countsInGames } from '#app/core/domain/session-game-type';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { Play2BadgeComponent } from './play2-badge.component';
import { Play2SessionsDialogComponent, type SessionsDialogData } from './play2-sessions-dialog.component';

/** How far the pupil has come in a session set by a teacher; explains itself on a click. */
@Component({
  selector: 'qlv-play2-session-badge',
  imports: [DvIconComponent, Play2BadgeComponent, TranslatePipe],
  template: `
    <qlv-play2-badge [floating]="floating()" [classes]="isComplete() ? 'complete' : 'incomplete'">
      <button type="button" (click)="showInfoPopUp($event)">
        <dv-icon svgIcon="headphones" [size]="18" [disableXl]="true" />
        <span class="sr-only">{{ 'COMMON.sessions' | translate }}</span>
        <span class="count">{{ complete() }} / {{ total() }}</span>
      </button>
    </qlv-play2-badge>
  `,
  styles: `
    button {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      min-inline-size: 3.5rem;
      block-size: 3.5rem;
      padding: 0 var(--space-1);
      border: 0;
      border-radius: inherit;
      background: none;
      color: inherit;
      font-weight: 700;
      line-height: 1.2;
      cursor: help;
    }
    .count {
      white-space: nowrap;
    }
  `,
})
export class Play2SessionBadgeComponent {
  private readonly dialog = inject(DialogService);

  /** The game mode that the session is for. */
  readonly mode = input.required<string>();
  readonly total = input(0);
  readonly complete = input(0);
  /** End of the session as "YYYY-MM-DD HH:mm:ss"; practice goals have none. */
  readonly endDate = input<string>();
  /** Pins the badge to the corner of what it stands in. */
  readonly floating = input(true);

  protected readonly isComplete = computed(() => this.complete() >= this.total());

  /** Explains the badge. It may lie on a link, which the click must not follow. */
  protected showInfoPopUp(event: Event): void {
    event.preventDefault();
    event.stopPropagation();
    const end = this.endDate();
    const data: SessionsDialogData = {
      inGames: countsInGames(this.mode()),
      total: this.total(),
      complete: this.complete(),
      endDate: end ? DateFactory.new(end).format('DD-MM-YYYY HH:mm') : '',
    };
    this.dialog.open(Play2SessionsDialogComponent, { data });
  }
}
