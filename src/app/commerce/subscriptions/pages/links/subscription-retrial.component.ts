/*
 * Takes the key or token out of the route, hands it to the retrial service and shows what comes of
 * it. One signal drives the view: null shows the loading sign, and a result with an error key
 * shows the message, with a button to try again if the result brings a function for that. A
 * success has no error key, so the frame stays empty while the user is led on.
 */
import { Location } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, type ActivatedRouteSnapshot, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { SplashComponent } from '#app/shell/splash/splash.component';
import { generalFailure, type LinkLoginResult, RetrialService } from './retrial.service';

/** The page to which retrial links and sign-in links lead. Users see it only if the sign-in fails. */
@Component({
  selector: 'qlv-subscription-retrial',
  imports: [LoadingComponent, MatButton, RouterLink, SplashComponent, TranslatePipe],
  template: `
    <qlv-splash align="justify-center">
      @let outcome = result();
      @if (!outcome) {
        <qlv-loading />
        <h1>{{ 'COMMON.loading' | translate }}...</h1>
      } @else if (outcome.errorKey) {
        <div class="paper stack" role="alert">
          <h1>{{ outcome.errorKey | translate }}</h1>
          @if (outcome.errorDetailKey) {
            <h2>{{ outcome.errorDetailKey | translate }}</h2>
          }
          @if (outcome.tryAgain; as tryAgain) {
            <button matButton="filled" type="button" (click)="follow(tryAgain())">
              {{ 'COMMON.tryAgain' | translate }}
            </button>
          }
          <a [matButton]="outcome.tryAgain ? 'outlined' : 'filled'" routerLink="/auth">
            {{ 'COMMON.login' | translate }}
          </a>
        </div>
      }
    </qlv-splash>
  `,
  styles: `
    .paper {
      inline-size: min(26rem, 90vw);
    }
    h2 {
      font-size: var(--text-lg);
    }
  `,
})
export class SubscriptionRetrialComponent {
  private readonly links = inject(RetrialService);

  protected readonly result = signal<LinkLoginResult | null>(null);

  constructor() {
    // The address contains a secret. It must stay neither in the history nor as the page to return to after a sign-in.
    inject(Location).replaceState('/public/auth');
    inject(AppStore).redirectUrl = null;
    // The snapshot still has the parameters, since replacing the address through Location doesn't
    // make the router navigate.
    void this.follow(this.processParams(inject(ActivatedRoute).snapshot));
  }

  /**
   * Serves the first attempt and each further one. Going back to null removes the button to try
   * again while an attempt runs, and a rejection ends as the general failure, which offers no
   * further attempt.
   */
  protected async follow(signIn: Promise<LinkLoginResult>): Promise<void> {
    this.result.set(null);
    this.result.set(await signIn.catch(() => generalFailure));
  }

  /** Signs in by what the address contains. Rejects if its return path can't be decoded. */
  private async processParams({ paramMap, queryParamMap }: ActivatedRouteSnapshot): Promise<LinkLoginResult> {
    const resetKey = paramMap.get('retrialToken');
    // Without a retrial key, the route has to supply a sign-in token.
    if (!resetKey) return this.links.processJwtLogin(paramMap.get('jwtToken')!);
    // The query parameter takes precedence over the route's; if it is absent or empty, the route's
    // counts, and null remains if there is neither.
    const path = decodeURI(queryParamMap.get('r') ?? '') || paramMap.get('redirect');
    // A path such as "manage/subscriptions" becomes "/manage/subscriptions"; null passes through
    // unchanged.
    const returnPath = !path || path.startsWith('/') ? path : `/${path}`;
    const serviceId = Number(paramMap.get('service'));
    return this.links.processRetrialLogin(resetKey, serviceId, returnPath, queryParamMap.get('mcode'));
  }
}
