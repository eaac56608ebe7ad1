import { Component, type ElementRef, inject, input, viewChild } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { FullscreenService } from '#app/kit/frames/fullscreen.service';
import { LoadingComponent } from './loading.component';

/** A titled card. It can keep its header in sight while the page scrolls, and fill the screen. */
@Component({
  selector: 'qlv-card',
  imports: [DvIconComponent, LoadingComponent, MatTooltip, TranslatePipe],
  templateUrl: './card.component.html',
  styleUrl: './card.component.scss',
})
export class CardComponent {
  private readonly fullscreenService = inject(FullscreenService);
  protected readonly store = inject(AppStore);

  readonly cardTitle = input<string>();
  readonly cardTitleSmall = input<string>();
  readonly icon = input<string>();
  readonly loading = input<boolean>();
  readonly restricted = input<boolean>();
  /** Pixels, as are all lengths here. */
  readonly toolbarHeight = input<number>();
  readonly toolbarClass = input<string>();
  readonly toolbarContentClass = input<string>();
  readonly margin = input(true);
  readonly pad = input(true);
  readonly fullContentHeight = input<boolean>();
  readonly fullscreenLink = input(false);
  readonly borderRadius = input(true);
  readonly flat = input(false);
  /** Looks that the card's style sheet knows, such as `no-br` for square corners. */
  readonly cardClasses = input<string | readonly string[] | Record<string, boolean>>();
  readonly cardStyles = input<Record<string, string | number>>();
  readonly sticky = input<boolean>();
  /** Distance of the header from the top of the window while it stays in sight. */
  readonly stickyTop = input<number>();
  /** Changes nothing. */
  readonly stickySpaceHolderHeight = input<unknown>();

  private readonly holder = viewChild.required<ElementRef<HTMLElement>>('holder');

  fullscreen(): void {
    this.fullscreenService.toggleFullScreen(this.holder().nativeElement);
  }
}

/** The same card as the `dv` controls have it, with its title in capitals. */
@Component({
  selector: 'dv-card',
  imports: [DvIconComponent, LoadingComponent, MatTooltip, TranslatePipe],
  templateUrl: './card.component.html',
  styleUrl: './card.component.scss',
  host: { class: 'capitals' },
})
export class DvCardComponent extends CardComponent {}
