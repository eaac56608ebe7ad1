import { Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { AvatarDownloadDialogComponent } from '#app/shop/downloads/avatar-download-dialog.component';
import type { Zoom } from './zoom';

/**
 * Shows the pupil's coins, and has the buttons that change the size of the avatar and download it. The page decides
 * where the bar stays when it is scrolled.
 */
@Component({
  selector: 'qlv-shop2-home-toolbar',
  imports: [CoinsPipe, DvIconComponent, TranslatePipe],
  template: `
    <dv-icon svgIcon="coins" [size]="32" />
    <p role="status">
      <span class="sr-only">{{ 'SHOP.currentBalance' | translate }}</span>
      {{ coins() | coins }}
    </p>
    <button
      type="button"
      class="icon-button"
      [attr.aria-label]="'SHOP.zoomOut' | translate"
      [disabled]="zoom() === 3"
      (click)="zoomed.emit(zoom() === 1 ? 2 : 3)"
    >
      <dv-icon svgIcon="zoom_out" [size]="34" [disableXl]="true" />
    </button>
    <button
      type="button"
      class="icon-button"
      [attr.aria-label]="'SHOP.zoomIn' | translate"
      [disabled]="zoom() === 1"
      (click)="zoomed.emit(zoom() === 3 ? 2 : 1)"
    >
      <dv-icon svgIcon="zoom_in" [size]="34" [disableXl]="true" />
    </button>
    <button
      type="button"
      class="icon-button download"
      [attr.aria-label]="'SHOP.downloadYourAvatar' | translate"
      (click)="download()"
    >
      <dv-icon svgIcon="download" [size]="20" />
    </button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: clamp(4px, 1.5vw, 16px);
      padding-inline: max(var(--space-3), (100% - var(--shop-width)) / 2 + var(--space-4));
      background: var(--primary-strong);
    }
    p {
      flex: 1;
      min-inline-size: 0;
      margin: 0;
      font: 700 clamp(20px, 6vw, 32px) / 1 var(--font-digits);
      white-space: nowrap;
      // In languages that run from right to left, the number stays beside its coins.
      unicode-bidi: isolate;
    }
    .icon-button {
      inline-size: var(--touch);
      block-size: var(--touch);

      &:disabled {
        opacity: 0.35;
        cursor: default;
      }
    }
    .download {
      background: var(--accent);
      color: var(--on-accent);
    }
  `,
  host: { class: 'bg-9' },
})
export class Shop2HomeToolbarComponent {
  private readonly dialog = inject(DialogService);

  readonly coins = input.required<number>();
  readonly zoom = input.required<Zoom>();

  readonly zoomed = output<Zoom>();

  protected download(): void {
    this.dialog.open(AvatarDownloadDialogComponent, { width: '300px', maxWidth: '100vw' });
  }
}
