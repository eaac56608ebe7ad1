import { DOCUMENT, inject, Service } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

@Service()
export class FullscreenService {
  private readonly document = inject(DOCUMENT);

  /** Whether something fills the screen; null until the first change after `addHandlers`. */
  readonly fullscreen = new BehaviorSubject<boolean | null>(null);
  private listening = false;

  isFullScreen(): boolean {
    return !!this.document.fullscreenElement;
  }

  /**
   * Fills the screen with the element, or leaves full screen, whichever element fills it. A browser that refuses
   * changes nothing.
   */
  toggleFullScreen(element: Element): void {
    const change = this.isFullScreen() ? this.document.exitFullscreen() : element.requestFullscreen?.();
    change?.catch(() => undefined);
  }

  // No screen asks for what follows yet

  addHandlers(): void {
    if (this.listening) return;
    this.listening = true;
    this.document.addEventListener('fullscreenchange', () => this.fullscreen.next(this.isFullScreen()));
  }
}
