/*
 * Finds a tournament by the slug in the address and shows its results as a page of their own. The
 * loader turns "no such tournament" into null, which the template words as not found, while other
 * failures stay errors of the resource. For as long as the page is open it also changes the shared
 * `AppStore`: the sidebar is hidden and the content takes the full height. Both are set again when
 * the page is destroyed.
 */
import { Component, computed, DestroyRef, effect, inject, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { AppStore } from '#app/core/state/app.store';
import { Loaded } from '#app/kit/state/loaded.component';
import { eventColours } from './event-colours';
import { ViruCompetitionResultsComponent } from './viru-competition-results.component';

/** True if the service has answered that there are no such results. Otherwise the call itself has failed. */
const isRefusal = (failure: unknown): boolean => {
  // Anything can be thrown, even null or undefined, and destructuring those would throw again. The
  // empty object prevents that and makes the answer false.
  const { name, status } = (failure ?? {}) as { name?: string; status?: unknown };
  return name === 'ERROR' || status === 404;
};

/** The public page with a tournament's results. It shows the event's banner and colours and fills the window. */
@Component({
  selector: 'qlv-custom-totv-results',
  imports: [Loaded, TranslatePipe, ViruCompetitionResultsComponent],
  template: `
    <qlv-loaded>
      <ng-template [of]="event" let-viru>
        @if (!viru) {
          <h1>{{ 'viru.publicNotFound' | translate }}</h1>
        } @else {
          <!-- Before the tournament begins, the results show the banner by themselves. -->
          @let banner = viru.status !== 'future' && viru.safeBannerImgUrl;
          <h1 [class.sr-only]="banner || viru.status === 'future'">{{ viru.name }}</h1>
          @if (banner) {
            <img alt="" [src]="banner" />
          }
          <qlv-viru-competition-results
            type="school"
            [viru]="viru"
            [customComp]="true"
            [showBandResultsBtn]="true"
            [showBorder]="false"
            [fullPageScroll]="true"
          />
        }
      </ng-template>
    </qlv-loaded>
  `,
  styles: `
    :host {
      display: block;
      min-block-size: 100dvh;
      padding: 20px max(0px, 50% - 400px);
    }
    h1 {
      padding: var(--space-6) var(--page-gutter);
      text-align: center;
    }
    img {
      display: block;
      inline-size: 100%;
    }
  `,
  host: { '[style]': 'colours()' },
})
export class CustomTotvResultsComponent {
  private readonly api = inject(ViruApi);
  private readonly store = inject(AppStore);
  /**
   * Angular's `paramMap` emits as soon as it is subscribed to, so `requireSync` holds and the
   * signal is never undefined.
   */
  private readonly path = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });

  protected readonly event = resource({
    // A missing slug becomes an empty string. That is still a value, so the loader runs, whereas
    // undefined would leave the resource idle.
    params: () => this.path().get('tournamentSlug') ?? '',
    loader: async ({ params: slug }) => {
      try {
        // The answer is a list and its first entry is used. An empty list gives null, the same as
        // a refusal.
        return (await answerOf(this.api.loadViruBySlug(slug))).at(0) ?? null;
      } catch (failure) {
        if (isRefusal(failure)) return null;
        // Throwing again keeps a failed call from being shown as a tournament that doesn't exist.
        throw failure;
      }
    },
  });
  protected readonly colours = computed(() => {
    // While loading or after a failure there is no event, and the page keeps its usual colours.
    const event = this.event.hasValue() ? this.event.value() : null;
    return event && !this.store.a11yTheme ? eventColours(event.styles) : null;
  });

  constructor() {
    const { store } = this;
    // The sidebar's state has to be remembered before the next line overwrites it.
    const { sidebar } = store;
    store.sidebar = false;
    // If the user's session is restored after the page has opened, that would bring the toolbar back.
    effect(() => {
      if (!store.fullHeight) store.fullHeight = true;
    });
    // The sidebar gets back its earlier state. The height follows the login state at that moment
    // instead, as the user may have signed in meanwhile.
    inject(DestroyRef).onDestroy(() => {
      store.sidebar = sidebar;
      store.fullHeight = !store.isLoggedIn;
    });
  }
}
