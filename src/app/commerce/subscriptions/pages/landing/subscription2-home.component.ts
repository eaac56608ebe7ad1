import { Component, inject } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { SplashComponent } from '#app/shell/splash/splash.component';
import { leadPhoneAppToFamilies } from './lead-phone-app-to-families';

/**
 * The first page of the second version of the subscription forms. Unlike the other one, it ignores the address's
 * parameters. It has no backdrop: the class "a", which takes the place of the usual one, has no styles.
 */
@Component({
  imports: [AutofocusDirective, RouterLink, SplashComponent, TranslatePipe],
  template: `
    <qlv-splash toolbar customBack title="register" align="justify-center" customBgClass="a" (back)="goBack()">
      <h1 class="sr-only">{{ 'COMMON.register' | translate }}</h1>
      <div class="choices">
        <a qlvAutofocus routerLink="school">{{ 'COMMON.school' | translate }}</a>
        <a routerLink="family">{{ 'COMMON.family' | translate }}</a>
        <a routerLink="tutor">{{ 'COMMON.tutor' | translate }}</a>
      </div>
    </qlv-splash>
  `,
  styleUrl: './choices.scss',
})
export class Subscription2HomeComponent {
  private readonly router = inject(Router);

  constructor() {
    leadPhoneAppToFamilies();
  }

  protected goBack(): void {
    void this.router.navigateByUrl('/');
  }
}
