/*
 * Lays a bar over the foot of the page, with the privacy notice and version on one side and the
 * language and display settings on the other. The bar spans the whole width, so it lets clicks
 * through to the page, and only its children, except the spacer, take them. In narrow or low
 * windows, and with the extra large font, it is positioned absolutely instead of fixed. Both
 * buttons open their dialogs through the same service.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LanguagePickerComponent } from '#app/shell/i18n/language-picker.component';
import { StoreVersionComponent } from '#app/shell/support/store-version.component';
import { DisplayOptionsComponent } from '#app/shell/chrome/display-options.component';

/** What a visitor can read and set before signing in: the privacy notice, the language and the display. */
@Component({
  selector: 'qlv-public-bottom-bar',
  imports: [DvIconComponent, LanguagePickerComponent, StoreVersionComponent, TranslatePipe],
  host: { role: 'contentinfo' },
  template: `
    <div>
      <button type="button" class="notice" (click)="privacyOpen()">{{ 'MENU.privacyNotice' | translate }}</button>
      <qlv-store-version [noMargin]="true" />
    </div>
    <span class="space"></span>
    <qlv-language-picker />
    <button
      type="button"
      [attr.aria-label]="'MENU.openDisplayOptions' | translate"
      [class.small]="store.settings.declutter"
      (click)="openDisplayOptions()"
    >
      <dv-icon svgIcon="cog" [size]="store.settings.declutter ? store.settings.fontSize : 30" />
    </button>
  `,
  styles: `
    :host {
      position: fixed;
      inset-block-end: max(10px, env(safe-area-inset-bottom, 0px));
      inset-inline: 0;
      z-index: 10;
      display: flex;
      align-items: center;
      gap: var(--space-2);
      padding-inline: var(--space-3);
      color: var(--on-primary);
      pointer-events: none;

      --focus: currentcolor;
    }
    :host-context(.a11y-theme) {
      color: var(--on-ground);
    }
    :host > :not(.space) {
      pointer-events: auto;
    }
    .space {
      flex: 1;
    }
    button {
      display: grid;
      place-items: center;
      min-inline-size: var(--touch);
      min-block-size: var(--touch);
      border: 0;
      border-radius: var(--radius-md);
      background: none;
      color: inherit;
      cursor: pointer;
    }
    .small {
      min-inline-size: 2em;
      min-block-size: 2em;
      padding: 0;
      font-size: inherit;
    }
    .notice {
      display: block;
      min-block-size: 24px;
      padding: 0;
      font-size: var(--text-xs);
      text-decoration: underline;
    }
    /* Where there is room for it, the page itself names the version. */
    @media (min-width: 600px) and (min-height: 681px) {
      qlv-store-version {
        display: none;
      }
    }
    /* Where it would lie over the form, it stands at the end of the page, in the room that the layout keeps for it. */
    @media (max-width: 799px), (max-height: 520px) {
      :host {
        position: absolute;
      }
    }
    :host-context(.xl-font) {
      position: absolute;
    }
  `,
})
export class PublicBottomBarComponent {
  /**
   * The template reads the display settings from here. With `declutter` on, the cog takes the
   * user's font size, so at 18 it is drawn at 18 instead of 30, and its button may shrink to two
   * ems.
   */
  protected readonly store = inject(AppStore);
  private readonly dialog = inject(DialogService);

  /**
   * Opens the dialog only once its code has arrived, so the first press can take a moment. Later
   * presses get the module that is already loaded.
   */
  protected async privacyOpen(): Promise<void> {
    // Loaded on demand, which keeps the dialog out of the code that the bar itself needs. A normal
    // import of the class at the top would undo that.
    const { PrivacyNoticeDialogComponent } =
      await import('#app/settings/privacy-notice/privacy-notice-dialog.component');
    // Focus goes to the dialog as a whole: on a link further down, it could scroll the start of
    // the notice out of view. The panel lies outside this component, so the styles above don't
    // reach it.
    this.dialog.open(PrivacyNoticeDialogComponent, { panelClass: 'privacy-notice-wrapper', autoFocus: 'dialog' });
  }

  /**
   * Needs no loading step, since this dialog's code comes with the bar.
   */
  protected openDisplayOptions(): void {
    this.dialog.open(DisplayOptionsComponent);
  }
}
