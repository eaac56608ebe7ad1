/*
 * Offers the kinds of account in one page with two stages, held in a signal. Family and tutor are
 * plain links that leave the page, whereas school only switches the stage and so replaces the
 * three choices by purchase and trial. The trial opens in a dialog above the page, and the
 * purchase is a link again. The back button of the frame undoes these steps in turn.
 */
import { Component, inject, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { SplashComponent } from '#app/shell/splash/splash.component';
import { leadPhoneAppToFamilies } from './lead-phone-app-to-families';
import { SubscriptionHomeTrialDialogComponent } from './subscription-home-trial-dialog.component';

/** The page on which visitors choose their kind of account, and schools also whether to buy or to try. */
@Component({
  selector: 'qlv-subscription-home',
  imports: [AutofocusDirective, RouterLink, SplashComponent, TranslatePipe],
  template: `
    <qlv-splash toolbar customBack title="register" align="justify-center" (back)="goBack()">
      <h1 class="sr-only">{{ 'COMMON.register' | translate }}</h1>
      <div class="choices">
        @if (stage() === 'start') {
          <button qlvAutofocus type="button" (click)="school()">{{ 'COMMON.school' | translate }}</button>
          <a routerLink="/register/family">{{ 'COMMON.family' | translate }}</a>
          <a routerLink="/register/tutor">{{ 'COMMON.tutor' | translate }}</a>
        } @else {
          <a qlvAutofocus routerLink="/register/school/purchase">{{ 'subscriptionHome.purchase' | translate }}</a>
          <button type="button" (click)="trial()">{{ 'subscriptionHome.trial' | translate }}</button>
        }
      </div>
    </qlv-splash>
  `,
  styleUrl: './choices.scss',
})
export class SubscriptionHomeComponent {
  private readonly dialog = inject(DialogService);
  private readonly router = inject(Router);

  /**
   * The stage isn't part of the address, so a reload starts again with the first choices.
   */
  protected readonly stage = signal<'start' | 'school'>('start');

  constructor() {
    leadPhoneAppToFamilies();
  }

  protected school(): void {
    this.stage.set('school');
  }

  protected trial(): void {
    this.dialog.open(SubscriptionHomeTrialDialogComponent, { width: '900px' });
  }

  protected goBack(): void {
    // From the school's choices, back returns to the first ones without navigating; a second click
    // then leaves for the start page.
    if (this.stage() === 'school') this.stage.set('start');
    else void this.router.navigateByUrl('/');
  }
}
