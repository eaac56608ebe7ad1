/*
 * Draws a message box with optional buttons and takes it away after a time, on the close button or
 * when the parent turns `visible` off. A writable signal linked to `visible` decides whether the
 * box is drawn, so the component can hide itself. An effect on that signal runs the timer, and
 * timer and close button both end in `close()`, which tells the parent.
 */
import { Component, computed, effect, input, linkedSignal, output } from '@angular/core';
import { DvCloseButtonComponent } from '#app/kit/dv/buttons/dv-close-button.component';
import { ScanElementCssDirective } from '#app/kit/dv/inspector/scan-element-css.directive';

/** A short message in a corner of the window, placed in the template of the screen that shows it. */
@Component({
  selector: 'dv-snackbar',
  imports: [DvCloseButtonComponent, ScanElementCssDirective],
  template: `
    @if (shown()) {
      <div
        class="box bg-snackbar {{ position() }}"
        [class.two-lines]="maxLines() === 2"
        [class.longer]="useLongerActionLayout()"
        [class.with-buttons]="hasButtons()"
        role="alert"
        aria-live="polite"
        animate.enter="appear"
        animate.leave="vanish"
      >
        <!-- For developers: name style properties here, and it tells which rules they come from. -->
        <p qlvScanElementCss="">
          {{ message() }}
          @if (secondLine(); as line) {
            <br />{{ line }}
          }
        </p>
        @if (hasButtons()) {
          <div class="buttons">
            @if (actionText()) {
              <button type="button" class="action" (click)="onActionClick()">{{ actionText() }}</button>
            }
            @if (showCloseButton()) {
              <dv-close-button (click)="close()" />
            }
          </div>
        }
      </div>
    }
  `,
  styleUrl: './dv-snackbar.component.scss',
})
export class DvSnackbarComponent {
  readonly message = input('');
  /** A second line, shown where there may be two. */
  readonly message2 = input('');
  readonly maxLines = input<1 | 2>(1);
  readonly position = input<'top-left' | 'top-center' | 'top-right' | 'bottom-left' | 'bottom-center' | 'bottom-right'>(
    'top-center',
  );
  /** Milliseconds until it closes by itself; 0: never. */
  readonly duration = input(5000);
  readonly showCloseButton = input(true);
  readonly actionText = input<string>();
  /** Puts the buttons below the text. */
  readonly useLongerActionLayout = input(false);
  readonly visible = input(true);

  readonly closed = output<void>();
  readonly actionClicked = output<void>();

  /**
   * Follows `visible`, but can be set here too. After `close()` it stays false until `visible`
   * changes, so for a second showing the parent has to turn `visible` to false and then to true
   * again.
   */
  protected readonly shown = linkedSignal(() => this.visible());
  protected readonly hasButtons = computed(() => !!this.actionText() || this.showCloseButton());
  protected readonly secondLine = computed(() => (this.maxLines() === 2 ? this.message2() : ''));

  constructor() {
    // The time begins anew with each showing.
    effect((onCleanup) => {
      // A new `duration` during a showing restarts the time, as it is read here; a new `message`
      // doesn't.
      if (!this.shown() || this.duration() <= 0) return;
      const timer = setTimeout(() => this.close(), this.duration());
      // Without this, a box closed by hand after 2000 of its 5000 ms would emit `closed` a second
      // time.
      onCleanup(() => clearTimeout(timer));
    });
  }

  /**
   * `closed` is not emitted when the parent itself turns `visible` off, since that changes `shown`
   * without coming through here.
   */
  close(): void {
    this.shown.set(false);
    this.closed.emit();
  }

  /**
   * The box stays and its timer runs on; a parent that wants it gone turns `visible` off or calls
   * `close()`.
   */
  onActionClick(): void {
    this.actionClicked.emit();
  }
}
