/*
 * Shows the version and, on the web, the state of the update check: a loading mark until the check
 * is done, then either a button that fetches the waiting version or a line saying that all is up
 * to date. The host listens for clicks on the whole component, so a press on the button is counted
 * as well. The count and its timer belong to the instance, and the timer is cleared when the
 * component goes.
 */
import { Component, computed, DestroyRef, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { UpdateService } from '#app/core/platform/phone/update.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';

const QUICK_CLICKS = 5;
const PAUSE_MS = 1000;

/** The running version. Five quick clicks start the client afresh. */
@Component({
  selector: 'qlv-store-version',
  imports: [LoadingComponent, TranslatePipe],
  template: `
    @if (store.appType === 'web') {
      @if (!update.manualUpdateChecked) {
        <qlv-loading [mini]="true" />
      } @else if (store.manualUpdateEnqueued) {
        <button type="button" (click)="reload()">
          {{ 'storeVersion.clickToUpdate' | translate: { appName: store.appInfo.name } }}
        </button>
      } @else {
        <span>{{ 'storeVersion.appIsUpToDate' | translate: { appName: store.appInfo.name } }}</span>
      }
    }
    <span>{{ 'storeVersion.version' | translate: { version: appInfo.version } }}</span>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: 0 var(--space-2);
      font-size: var(--text-xs);
      user-select: none;
    }
    :host(.spaced) {
      margin-block: 20px;
    }
    :host(.at-bottom) {
      position: fixed;
      inset-block-end: env(safe-area-inset-bottom, 0);
      inset-inline: 0;
      z-index: 1;
    }
    button {
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      text-decoration: underline;
      cursor: pointer;
    }
    @media (max-height: 680px), (max-width: 599px) {
      :host {
        justify-content: flex-start;
      }
    }
  `,
  host: {
    '(click)': 'storeVersionClicked()',
    '[style.position]': 'place()',
    '[class.spaced]': '!noMargin()',
    '[class.at-bottom]': 'store.isMobileBuild && !noMargin()',
  },
})
export class StoreVersionComponent {
  /** A value of the CSS property. No page sets it yet. */
  readonly position = input<string>();
  /**
   * If true, it drops both host classes, so even a mobile build no longer fixes the line to the
   * bottom of the screen.
   */
  readonly noMargin = input(false);

  protected readonly store = inject(AppStore);
  protected readonly appInfo = inject(AppInfoService);
  /**
   * With the huge font, null removes the inline position, and the style sheet alone decides.
   */
  protected readonly place = computed(() => (this.store.settings.hugeFont ? null : this.position()));
  protected readonly update = inject(UpdateService);
  private readonly router = inject(Router);
  private clickCount = 0;
  private pause?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.pause));
  }

  protected async reload(): Promise<void> {
    // The reload has to wait for this. If storing the version fails, the page isn't reloaded.
    await this.update.storeEnqueuedVersion('manualReload');
    location.reload();
  }

  storeVersionClicked(): void {
    this.clickCount++;
    if (this.clickCount >= QUICK_CLICKS) void this.router.navigateByUrl('/reset');
    clearTimeout(this.pause);
    // Each click starts the pause anew, so what counts is the gap between clicks and not the total
    // time. Five clicks 900 ms apart reach the goal, while a gap of 1100 ms starts again from 0.
    this.pause = setTimeout(() => (this.clickCount = 0), PAUSE_MS);
  }
}
