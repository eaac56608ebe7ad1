import { afterNextRender, Component, DestroyRef, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CookieNotificationService } from './cookie-notification.service';
import { DvCookieInfoComponent } from './dv-cookie-info.component';

/** Milliseconds for which the badge stays wide after a sign-in. */
const shownFor = 4000;

/** The round badge that says that the client uses cookies; its host pins it to a corner. */
@Component({
  selector: 'dv-cookie-notification',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    <button
      type="button"
      class="{{ variant }}"
      [attr.aria-label]="'cookieNotification.weAreUsingCookies' | translate"
      [class.expanded]="isExpanded()"
      [class.lexie-font]="store.settings.lexieFont"
      (pointerenter)="expand()"
      (pointerleave)="collapse()"
      (click)="showInfo()"
    >
      <dv-icon svgIcon="cookie" [size]="36" [disableXl]="true" />
      <span class="text">
        {{ 'cookieNotification.weAreUsingCookies' | translate }}
        <u>{{ 'cookieNotification.findOutMore' | translate }}</u>
      </span>
    </button>
  `,
  styleUrl: './dv-cookie-notification.component.scss',
})
export class DvCookieNotificationComponent {
  protected readonly store = inject(AppStore);
  private readonly service = inject(CookieNotificationService);
  private readonly dialog = inject(DialogService);

  /** Whether the badge is small until the pointer is over it. */
  readonly isCollapsible = input(false);

  protected readonly variant = this.store.isStudent ? 'primary' : 'dark';
  protected readonly isExpanded = signal(false);
  /** True while the dialog is open: the badge then stays wide. */
  private disabled = false;

  constructor() {
    let timer: ReturnType<typeof setTimeout>;
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
    afterNextRender(() => {
      if (!this.service.autoToggleEnabled) return;
      this.service.setExpanded();
      // It is drawn small first, and so is seen to widen.
      timer = setTimeout(() => {
        this.isExpanded.set(true);
        timer = setTimeout(() => this.isExpanded.set(false), shownFor);
      }, 1);
    });
  }

  expand(): void {
    if (this.isCollapsible()) this.isExpanded.set(true);
  }

  collapse(): void {
    if (this.isCollapsible() && !this.disabled) this.isExpanded.set(false);
  }

  showInfo(): void {
    this.disable();
    this.dialog
      .open(DvCookieInfoComponent)
      .afterClosed()
      .subscribe(() => this.enable());
  }

  disable(): void {
    this.hold(true);
  }

  enable(): void {
    this.hold(false);
  }

  private hold(open: boolean): void {
    // In the phone app the badge doesn't widen for the dialog.
    if (this.store.isMobileBuild) return;
    this.disabled = open;
    this.isExpanded.set(open);
  }
}
