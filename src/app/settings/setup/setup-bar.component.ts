/*
 * Draws the wizard's header in one of two frames: a mobile toolbar for mobile builds and mobile
 * views, otherwise a wide row with the app's logo. Both frames insert the same `leave` template,
 * so the logout button and its handler are defined once. The host supplies the reason that goes
 * along with the logout.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';

/** The bar above the wizard. Its logout button is the only way out before the end. */
@Component({
  selector: 'qlv-setup-bar',
  imports: [MatButton, MobileToolbarComponent, NgTemplateOutlet, TranslatePipe],
  template: `
    @if (store.isMobileBuild || store.isMobileView) {
      <qlv-mobile-toolbar [force]="true" [menu]="false">
        <div class="row">{{ 'setupPage.setup' | translate }} <ng-container *ngTemplateOutlet="leave" /></div>
      </qlv-mobile-toolbar>
    } @else {
      <div class="row wide bg-9">
        <img height="40" [src]="'assets/logo/' + store.appInfo.logo.bar" [alt]="store.appInfo.name" />
        <ng-container *ngTemplateOutlet="leave" />
      </div>
    }
    <ng-template #leave>
      <button matButton="outlined" type="button" (click)="logout()">{{ 'setupPage.logout' | translate }}</button>
    </ng-template>
  `,
  styles: `
    :host {
      display: block;
      block-size: var(--toolbar-height);
    }
    .row {
      display: flex;
      align-items: center;
      justify-content: space-between;
      padding-block: var(--space-2);
    }
    .wide {
      block-size: 100%;
      padding-inline: var(--space-5);
    }
  `,
  host: { role: 'banner' },
})
export class SetupBarComponent {
  /**
   * Protected rather than private because the template reads it, to choose the frame and to find
   * the logo and its text.
   */
  protected readonly store = inject(AppStore);
  private readonly auth = inject(AuthService);

  /** Written to the log when the user logs out, to tell at which step that was. */
  readonly logoutReason = input.required<string>();

  /**
   * The reason is read at the click and not earlier, so it is the one the host has bound at that
   * moment, even if the step changed after the bar was drawn.
   */
  protected async logout(): Promise<void> {
    await this.auth.logout(245, this.logoutReason());
  }
}
