/*
 * Offers two cards whose buttons lead to different routes: one to the request for a school login,
 * the other to the subscription beneath this page. Nothing is loaded or stored here, so the
 * parent's choice lives only in the navigation that it starts.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DvButtonOutlinedComponent } from '#app/kit/dv/buttons/dv-button-outlined.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { PageComponent } from '#app/kit/frames/page.component';

/** Asks parents, before they buy a family plan, whether their child plays at school, since then they need none. */
@Component({
  selector: 'qlv-family-precheck',
  imports: [DvButtonComponent, DvButtonOutlinedComponent, DvIconComponent, PageComponent, TranslatePipe],
  template: `
    <qlv-page
      topOnPhones
      [notFullPage]="true"
      backUrl="/register"
      [backText]="'familyPrecheck.familySubscription' | translate"
    >
      <div class="work-page">
        <header>
          <h1>{{ 'familyPrecheck.title' | translate }}</h1>
          <p>{{ 'familyPrecheck.subtitle' | translate }}</p>
        </header>
        <div class="auto-columns">
          <section class="paper stack">
            <dv-icon fontIcon="school" aria-hidden="true" [size]="56" />
            <h2>{{ 'familyPrecheck.schoolAccount' | translate }}</h2>
            <p>{{ 'familyPrecheck.schoolAccountText' | translate }}</p>
            <dv-button-outlined
              fullWidth
              [text]="'familyPrecheck.requestSchoolLogin' | translate"
              (onClick)="requestSchoolLogin()"
            />
          </section>
          <section class="paper stack">
            <dv-icon fontIcon="family_restroom" aria-hidden="true" [size]="56" />
            <h2>{{ 'familyPrecheck.familySubscription' | translate }}</h2>
            <p>{{ 'familyPrecheck.familySubscriptionText' | translate }}</p>
            <dv-button
              fullWidth
              [text]="'familyPrecheck.startSubscription' | translate"
              (onClick)="continueToSubscription()"
            />
          </section>
        </div>
        <p>{{ 'familyPrecheck.notSure' | translate }}</p>
      </div>
    </qlv-page>
  `,
  styles: `
    .work-page {
      --page-width: 800px;
      text-align: center;
    }
    .auto-columns {
      --column-width: 280px;
      align-items: stretch;
    }
    .paper {
      grid-template-rows: auto auto 1fr auto;
      justify-items: center;
    }
  `,
})
export class FamilyPrecheckComponent {
  private readonly router = inject(Router);
  /**
   * The route that this component is mounted on. `continueToSubscription` needs it as the base of
   * its relative path.
   */
  private readonly route = inject(ActivatedRoute);

  /**
   * The path starts at the root, so the target stays the same wherever this page is mounted. The
   * navigation isn't awaited, because nothing here depends on its outcome.
   */
  protected requestSchoolLogin(): void {
    void this.router.navigateByUrl('/register/login-details-request');
  }

  /**
   * Appends `subscribe` to this page's own address: mounted at `/a/b`, it leads to
   * `/a/b/subscribe`. Without `relativeTo` the router would start at the root and look for
   * `/subscribe`. If the route for the subscription moves away from beneath this page, this path
   * has to change with it.
   */
  protected continueToSubscription(): void {
    void this.router.navigate(['./subscribe'], { relativeTo: this.route });
  }
}
