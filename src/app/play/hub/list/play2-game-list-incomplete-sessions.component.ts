/*
 * Turns the type of a closed game list into a link to the opposite list, below a translated
 * heading and explanation. The parent sets the type, nav derives the other one from it, and the
 * link follows when the input changes.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { GameType } from '#app/play/hub/data/play-config';

/** Says why every game of a list is closed, and leads to the sessions that have to be played first. */
@Component({
  selector: 'qlv-play2-game-list-incomplete-sessions',
  imports: [DvIconComponent, RouterLink, TranslatePipe],
  template: `
    <dv-icon svgIcon="headphones" [size]="48" />
    <h2>{{ 'PLAY.preview.incompleteSessions' | translate }}</h2>
    <p [innerHTML]="'PLAY.preview.incompleteSessionsInfo' | translate"></p>
    <a class="dv-button primary-student" [routerLink]="['../', nav()]">
      <span class="label">{{ 'PLAY.preview.viewSessions' | translate }}</span>
    </a>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: var(--space-3);
      inline-size: min(28rem, 100%);
      padding: var(--space-5);
      border-radius: var(--radius-lg);
      background: var(--surface);
      color: var(--on-surface);
      text-align: center;
    }
    a {
      inline-size: 100%;
      min-block-size: var(--touch);
    }
  `,
})
export class Play2GameListIncompleteSessionsComponent {
  /**
   * Angular throws when a required input is read before the parent has set it; nav, being
   * computed, reads it only once the template asks.
   */
  readonly filter = input.required<GameType>();
  /**
   * 'multi' gives 'single', and any other type gives 'multi'. The template puts '../' before it,
   * so the link swaps the last segment of the route.
   */
  protected readonly nav = computed(() => (this.filter() === 'multi' ? 'single' : 'multi'));
}
