/*
 * Draws a link to the list of one filter's games, with its name, its picture and, while the filter
 * has active sessions, headphones that shake once. Two states look alike but act differently. When
 * isOff holds, routerLink gets null, so the anchor loses its href and leads nowhere, while role
 * and aria-disabled still present it as a link that can't be used. When there are merely no open
 * games, the button is dimmed but still navigates. The styles for hover and press ask for a[href],
 * so a button that is off doesn't move.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import type { PlayConfigFilter } from '#app/play/hub/data/play-config';

/** The big button to the games of one type. Headphones say that a teacher has set some of them. */
@Component({
  selector: 'qlv-play2-home-nav-btn',
  imports: [DvIconComponent, LoadExternallyPipe, RouterLink, TranslatePipe],
  template: `
    <a
      [routerLink]="isOff() ? null : ['list', filter().type]"
      [attr.role]="isOff() ? 'link' : null"
      [attr.aria-disabled]="isOff() || null"
      [class.dimmed]="isOff() || !filter().openGames"
    >
      @if (filter().sessions.active) {
        <dv-icon class="session" svgIcon="headphones" [size]="32" />
        <span class="sr-only">{{ 'COMMON.sessions' | translate }}:</span>
      }
      <span class="name">{{ filter().name | translate }}</span>
      <img clutter alt="" [src]="'/assets/play2/' + filter().img | loadExternally" />
    </a>
  `,
  styles: `
    :host {
      display: block;
      container-type: inline-size;
    }
    a {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      min-block-size: max(9rem, 30cqi);
      padding-inline-start: var(--space-5);
      border-radius: var(--radius-xl);
      background: var(--surface);
      box-shadow: var(--shadow-3);
      color: var(--ink);
      font-family: var(--font-display);
      font-size: min(3rem, 7cqi);
      font-weight: 800;
      text-decoration: none;
      transition: scale var(--motion) var(--ease);
      overflow: hidden;
    }
    a[href]:hover {
      scale: 1.03;
    }
    a[href]:active {
      scale: 0.98;
    }
    .dimmed {
      background: color-mix(in srgb, var(--surface) 60%, var(--ground));
      color: var(--on-surface);
    }
    [aria-disabled] {
      cursor: not-allowed;
    }
    .name {
      flex: 1;
      min-inline-size: 0;
    }
    img {
      align-self: stretch;
      inline-size: 34cqi;
      aspect-ratio: 1;
      padding: var(--space-3);
      background: var(--primary);
      clip-path: polygon(14% 0, 100% 0, 100% 100%, 0 100%);
      object-fit: contain;
    }
    :host-context([dir='rtl']) img {
      clip-path: polygon(0 0, 86% 0, 100% 100%, 0 100%);
    }
    :host-context(.declutter) .name {
      text-align: center;
      padding-inline-end: var(--space-5);
    }
    :host-context(.a11y-theme) a {
      border: 2px solid var(--line);
    }
    /* The drawing is made for a dark ground, which a light text colour wouldn't be. */
    :host-context(.yellow-on-black-theme, .yellow-on-blue-theme) img {
      background: none;
    }
    @media (width < 600px) or (height < 500px) {
      a {
        min-block-size: 6rem;
      }
    }
    .session {
      animation: shake 600ms 2s var(--ease);
    }
    @keyframes shake {
      20%,
      60% {
        rotate: -14deg;
      }
      40%,
      80% {
        rotate: 14deg;
      }
    }
    @media (prefers-reduced-motion: reduce) {
      .session {
        animation: none;
      }
    }
  `,
})
export class Play2HomeNavBtnComponent {
  /**
   * Needed only for its offline flag, which isOff looks at after the type has matched, so a filter
   * of another type stays usable without a connection.
   */
  private readonly store = inject(AppStore);
  /**
   * Required, so reading it before the parent has bound it, as in the constructor, throws; the
   * template and isOff read it later. For example, type 'multi' with openGames 0 gives a dimmed
   * link to list/multi while there is a connection, and a dimmed anchor with no href while
   * offline. The link has no leading slash, so it's resolved against the route the button stands
   * in.
   */
  readonly filter = input.required<PlayConfigFilter>();

  /** Without a connection there are no games with others. */
  protected readonly isOff = computed(() => this.filter().type === 'multi' && this.store.offline);
}
