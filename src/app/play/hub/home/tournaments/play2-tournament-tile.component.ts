/*
 * Draws the frame that tournament tiles share: an optional picture, the projected content over it,
 * and a link around both if the router knows the page. The address is the user's role prefix plus
 * the link input, and page() turns it into null where no such route exists. The template then
 * picks an anchor or a plain div. Picture and content stand once in an ng-template that both
 * branches render, so the two forms can't drift apart.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { type Params, Router, RouterLink } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { injectLateSound } from '#app/play/hub/home/late-sound';
import { isRegistered } from '#app/core/state/is-registered';
import { rolePrefix } from '#app/shell/routes/role-prefix';

/** The frame of a tile; leads to the tournaments' page where the user's area has one. */
@Component({
  selector: 'qlv-play2-tournament-tile',
  imports: [NgTemplateOutlet, RouterLink],
  template: `
    <ng-template #inside>
      @if (img(); as address) {
        <img alt="" [src]="address" [hidden]="hideImage()" />
      }
      <ng-content />
    </ng-template>
    @if (page(); as address) {
      <a
        class="tile {{ classes() }}"
        [routerLink]="address"
        [queryParams]="queryParams()"
        [style]="styles()"
        (click)="playSound()"
      >
        <ng-container [ngTemplateOutlet]="inside" />
      </a>
    } @else {
      <div class="tile {{ classes() }}" [style]="styles()"><ng-container [ngTemplateOutlet]="inside" /></div>
    }
  `,
  styles: `
    :host {
      display: grid;
      block-size: 100%;
    }
    .tile {
      position: relative;
      display: grid;
      align-items: center;
      overflow: hidden;
      border: 1px solid var(--ground-line);
      border-radius: var(--radius-md);
      background: var(--primary);
      color: var(--on-primary);
      text-decoration: none;
    }
    .tall {
      min-block-size: 11rem;
    }
    a:focus-visible {
      outline-offset: -3px;
    }
    img {
      position: absolute;
      inset: 0;
      inline-size: 100%;
      block-size: 100%;
      object-fit: cover;
    }
  `,
})
export class Play2TournamentTileComponent {
  private readonly store = inject(AppStore);
  private readonly router = inject(Router);
  /**
   * Only the anchor plays it; the plain div has no click handler.
   */
  protected readonly playSound = injectLateSound('digitalText');

  /**
   * Null, undefined and an empty string all leave out the img element.
   */
  readonly img = input<string | null>();
  /** Address below the user's role area. */
  readonly link = input.required<string>();
  /**
   * Reaches the anchor alone, so it has no effect where page() is null.
   */
  readonly queryParams = input<Params>();
  readonly styles = input<Record<string, string>>({});
  readonly classes = input('');
  /**
   * Sets the hidden attribute and keeps the element, so the picture returns without being built
   * anew.
   */
  readonly hideImage = input(false);

  /** The whole address; null in the areas of parents and tutors, which lack the page. */
  readonly page = computed(() => {
    // The two parts are joined with nothing between them, so link has to begin with a slash, as
    // '/tournaments/topofthevorls' does.
    const address = rolePrefix(this.store) + this.link();
    return isRegistered(this.router, address) ? address : null;
  });
}
