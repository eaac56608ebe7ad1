import {
  afterNextRender,
  afterRenderEffect,
  Component,
  DestroyRef,
  DOCUMENT,
  type ElementRef,
  inject,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';

/**
 * Covers the window, and the screen where it may, with one 16:9 slide at a time. What is projected lies on the slide,
 * and is measured in its container units. Leaving full screen ends the presentation.
 */
@Component({
  selector: 'qlv-slide-screen',
  imports: [LoadExternallyPipe, MatProgressSpinner, TranslatePipe],
  templateUrl: './slide-screen.component.html',
  styleUrl: './slide-screen.component.scss',
  host: { '(document:fullscreenchange)': 'fullscreenChange()' },
})
export class SlideScreenComponent {
  private readonly document = inject(DOCUMENT);

  readonly label = input.required<string>();
  /** A path for each slide. All are fetched at once, so that none shows up late. */
  readonly backgrounds = input.required<readonly string[]>();
  readonly index = model(0);
  /** The further slides aren't known yet, or couldn't be had. */
  readonly held = input(false);
  readonly loading = input(false);
  readonly closed = output();

  private readonly cover = viewChild.required<ElementRef<HTMLDialogElement>>('cover');
  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private readonly forward = viewChild.required<ElementRef<HTMLButtonElement>>('forward');
  private readonly end = viewChild.required<ElementRef<HTMLButtonElement>>('end');

  constructor() {
    afterNextRender(() => {
      this.cover().nativeElement.showModal();
      // The dialog would choose its first button, and the space bar end what is still loading.
      if (this.held()) this.area().nativeElement.focus();
      if (!this.document.fullscreenEnabled) return;
      this.area()
        .nativeElement.requestFullscreen()
        .catch((error: unknown) => console.warn('No full screen for the presentation:', error));
    });
    // The space bar and Enter move on, also after the button in use has been disabled.
    afterRenderEffect(() => {
      const isLast = this.index() === this.backgrounds().length - 1;
      if (!this.held() && (isLast || !this.index())) (isLast ? this.end() : this.forward()).nativeElement.focus();
    });
    inject(DestroyRef).onDestroy(() => this.leaveFullScreen());
  }

  /** The dialog gives the focus back to what opened it, and then tells that it has closed. */
  close(): void {
    if (this.document.fullscreenElement) this.leaveFullScreen();
    else this.cover().nativeElement.close();
  }

  protected fullscreenChange(): void {
    if (!this.document.fullscreenElement) this.close();
  }

  private leaveFullScreen(): void {
    if (this.document.fullscreenElement) this.document.exitFullscreen().catch(() => undefined);
  }
}
