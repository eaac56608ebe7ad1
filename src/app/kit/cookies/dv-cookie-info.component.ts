/*
 * Fills a dialog with translated texts about cookies and fits wording, colours and the way to the
 * policy to one question, whether the store has a student signed in. A student reads the host name
 * of the marketing site as plain text, while others get a link that opens in a new tab. The fields
 * below are worked out once, when the dialog is created, and must stand after the store that they
 * read.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { AppStore } from '#app/core/state/app.store';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** What cookies are and what they are used for; pupils read a shorter version. */
@Component({
  selector: 'dv-cookie-info',
  imports: [DialogComponent, DvIconComponent, TranslatePipe],
  template: `
    <qlv-dialog
      [class.lexie-font]="store.settings.lexieFont"
      [title]="'cookieNotification.weUseCookies' | translate"
      [titleClass]="store.isStudent ? 'bg-9 shadow-none' : 'bg-blue-gray-9 text-white shadow-none'"
      [closeBtnClass]="store.isStudent ? '' : 'blue-gray-close-btn'"
      [noHolder]="true"
      [padding]="false"
      [actions]="false"
    >
      <div class="body">
        <div class="box">
          <h3>{{ 'cookieNotification.whatAreCookies' | translate }}</h3>
          <dv-icon svgIcon="info" [size]="20" />
          <p>{{ 'cookieNotification.cookiesInfo' | translate }}</p>
          @if (store.isStudent) {
            <p>{{ 'cookieNotification.readCookiePolicyOnQlvo' | translate: { site } }}</p>
          } @else {
            <a [href]="policy" target="_blank" rel="noopener noreferrer">{{
              'cookieNotification.readCookiePolicy' | translate
            }}</a>
          }
        </div>
        <h3>{{ 'cookieNotification.howDoWeUseCookies' | translate }}</h3>
        <h4>{{ 'cookieNotification.necessaryCookies' + suffix | translate }}</h4>
        <div [innerHTML]="'cookieNotification.necessaryCookiesInfo' + suffix | translate"></div>
      </div>
    </qlv-dialog>
  `,
  styles: `
    .body {
      display: grid;
      gap: var(--space-3);
      max-inline-size: 420px;
      padding: var(--space-5);
    }
    .box {
      display: grid;
      grid-template-columns: auto 1fr;
      gap: var(--space-2);
      padding: var(--space-4);
      border-radius: var(--radius-md);
      background: var(--surface-soft);
      color: var(--on-surface);
    }
    .box > p,
    .box > a {
      grid-column: 1 / -1;
    }
  `,
})
export class DvCookieInfoComponent {
  protected readonly store = inject(AppStore);
  /**
   * Joined to the key before the pipe translates it: for a student
   * 'cookieNotification.necessaryCookies' becomes 'cookieNotification.necessaryCookiesStudent'.
   * Heading and text below it both use it, so each needs its entry with and without the ending.
   */
  protected readonly suffix = this.store.isStudent ? 'Student' : '';
  protected readonly policy = environment.cookiePolicyUrl;
  /**
   * The host alone, without scheme or path, though a port would remain. The setting must be an
   * absolute address: URL throws on a relative one, and the component could not be created.
   */
  protected readonly site = new URL(environment.marketingSite).host;
}
