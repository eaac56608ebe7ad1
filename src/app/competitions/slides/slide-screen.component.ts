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
 * Shows a presentation, one 16:9 slide at a time, over the whole window or, where that is possible, the whole screen.
 * The projected content lies on the slide and is measured in its container units. Leaving full screen ends the
 * presentation.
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
  /** The path of each slide's picture. All are fetched at once, so that none appears late. */
  readonly backgrounds = input.required<readonly string[]>();
  readonly index = model(0);
  /** Keeps the presentation on this slide, because the next ones are still loading or could not be loaded. */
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
      // The dialog would focus its first button, and the space bar would then end a presentation that is still loading.
      if (this.held()) this.area().nativeElement.focus();
      if (!this.document.fullscreenEnabled) return;
      this.area()
        .nativeElement.requestFullscreen()
        .catch((error: unknown) => console.warn('No full screen for the presentation:', error));
    });
    // The slide takes the focus again when the focused button is disabled, so that the space bar and Enter still lead
    // on.
    afterRenderEffect(() => {
      const isLast = this.index() === this.backgrounds().length - 1;
      if (!this.held() && (isLast || !this.index())) (isLast ? this.end() : this.forward()).nativeElement.focus();
    });
    inject(DestroyRef).onDestroy(() => this.leaveFullScreen());
  }

  /** Closes the dialog. It first gives the focus back to the button that opened it. */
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
