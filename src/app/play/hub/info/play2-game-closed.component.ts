import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

/** Stands in the place of a preview while sessions for other games are open. */
@Component({
  selector: 'qlv-play2-game-closed',
  imports: [RouterLink, TranslatePipe],
  template: `
    <h2>{{ 'PLAY.preview.gameClosed' | translate }}</h2>
    <p>{{ 'PLAY.preview.gameClosedInfo' | translate }}</p>
    <a class="dv-button primary-student" routerLink="../">
      <span class="label">{{ 'PLAY.preview.backToGameList' | translate }}</span>
    </a>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: var(--space-4);
      padding: var(--space-6) var(--space-5);
      border-radius: var(--radius-lg);
      background: var(--surface);
      color: var(--on-surface);
      text-align: center;
    }
    a {
      min-block-size: var(--touch);
      padding-inline: var(--space-5);
    }
  `,
})
export class Play2GameClosedComponent {}
