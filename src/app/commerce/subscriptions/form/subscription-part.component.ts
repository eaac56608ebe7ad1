import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressBar } from '@angular/material/progress-bar';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { serverText } from '#app/core/net/clients/server-text';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { secondPress } from '#app/kit/presses/press-guard';
import { DialogService } from '#app/kit/dialogs/dialog.service';

/** The frame of one step of the form, with title and button. Completed steps stay on the page without their button. */
@Component({
  selector: 'qlv-subscription-part',
  imports: [LoadingComponent, MatButton, MatProgressBar, MatProgressSpinner, TranslatePipe],
  templateUrl: './subscription-part.component.html',
  styleUrl: './subscription-part.component.scss',
  host: { '[attr.title]': 'null', '[class.full-width]': 'fullWidth()', '(window:keydown.enter)': 'onEnter($event)' },
})
export class SubscriptionPartComponent {
  private readonly dialog = inject(DialogService);
  protected readonly network = inject(NetworkStatusService);

  /**
   * How many cards the step has, from 0 to 3. Their contents are marked `card1` to `card3`. No step uses the third yet,
   * nor the place below the button, marked `actions`.
   */
  readonly cardCount = input(1);
  readonly loading = input(false);
  readonly processing = input(false);
  /** Title, subtitle and label of the button are passed in as translated texts. */
  readonly title = input('');
  readonly subTitle = input('');
  readonly continueText = input('');
  /** An error that is shown instead of the step. */
  readonly error = input<unknown>();
  readonly continueEnabled = input(false);
  readonly continueLoading = input(false);
  readonly hideContinue = input(false);
  readonly continueOnEnter = input(true);
  readonly fullWidth = input(false);

  readonly continue = output();
  readonly retry = output();

  /** The service's own words for the error, if it has any. */
  protected readonly errorText = computed(() => serverText(this.error()));
  /** Whether the step tries again. That ends with another error, or with none. */
  protected readonly retrying = linkedSignal({ source: this.error, computation: () => false });
  protected readonly canContinue = computed(() => this.continueEnabled() && !this.continueLoading());

  protected tryAgain(): void {
    this.retrying.set(true);
    this.retry.emit();
  }

  /**
   * Lets Enter press the step's button. All steps hear the key, so it counts only if nothing else uses it. Of two quick
   * presses the second is ignored, because it was meant for the step before.
   */
  protected onEnter(event: Event): void {
    const isOffered = !this.hideContinue() && !this.loading() && !this.error() && this.canContinue();
    const isTaken =
      event.defaultPrevented ||
      secondPress() ||
      this.dialog.openDialogs.length > 0 ||
      (event.target instanceof Element && event.target.closest('textarea, button, a'));
    if (!this.continueOnEnter() || !isOffered || isTaken) return;
    event.preventDefault();
    this.continue.emit();
  }
}
