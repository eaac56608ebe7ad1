/*
 * Renders the toolbar of one game's page: a way back to the list of the game's type, the title, a
 * badge while a session is active, and a button that opens the explanation. Without a game it
 * renders nothing. The host has display: contents, so it adds no box of its own and the toolbar
 * takes part directly in the parent's layout.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { PlayConfigGame } from '#app/play/hub/data/play-config';
import { Play2SessionBadgeComponent } from '#app/play/hub/toolbar/play2-session-badge.component';
import { Play2ToolbarTemplateComponent } from '#app/play/hub/toolbar/play2-toolbar-template.component';
import { Play2GameInfoDialogComponent } from './play2-game-info-dialog.component';

/** The bar of a game's page, with its session and its explanation. */
@Component({
  selector: 'qlv-play2-game-toolbar',
  imports: [DvIconComponent, Play2SessionBadgeComponent, Play2ToolbarTemplateComponent, TranslatePipe],
  template: `
    @if (game(); as game) {
      <qlv-play2-toolbar-template [url]="'../list/' + game.type">
        {{ title() }}
        @if (game.session.active) {
          <qlv-play2-session-badge
            [floating]="false"
            [mode]="game.id"
            [total]="game.session.total"
            [complete]="game.session.complete"
            [endDate]="game.session.endDate"
          />
        }
        <button
          end
          type="button"
          class="icon-button"
          [attr.aria-label]="'PLAY.preview.gameInformation' | translate"
          (click)="gameInfo(game)"
        >
          <dv-icon svgIcon="info" />
        </button>
      </qlv-play2-toolbar-template>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    [end] {
      inline-size: var(--touch);
      block-size: var(--touch);
      cursor: help;
    }
  `,
})
export class Play2GameToolbarComponent {
  private readonly dialog = inject(DialogService);
  /**
   * Optional because the page's lookup by id may find nothing.
   */
  readonly game = input<PlayConfigGame>();
  /**
   * Shown as it is, without translation, so the parent has to pass finished text.
   */
  readonly title = input('');

  protected gameInfo(game: PlayConfigGame): void {
    // The dialog reads this object from MAT_DIALOG_DATA and needs its id and title to choose the
    // texts.
    this.dialog.open(Play2GameInfoDialogComponent, { data: game });
  }
}
