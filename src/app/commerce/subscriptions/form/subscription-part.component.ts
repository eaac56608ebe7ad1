import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressBar } from '@angular/material/progress-bar';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { secondPress } from '#app/kit/presses/press-guard';
import { DialogService } from '#app/kit/dialogs/dialog.service';

/** The frame of one step of the form. Finished steps stay on the page, without their Continue. */
@Component({
  selector: 'qlv-subscription-part',
  imports: [LoadingComponent, MatButton, MatProgressBar, MatProgressSpinner, TranslatePipe],
  templateUrl: './subscription-part.component.html',
  styleUrl: './subscription-part.component.scss',
  host: { '[attr.title]': 'null', '[class.full-width]': 'fullWidth()', '(window:keydown.enter)': 'onEnter($event)' },
})
export class SubscriptionPartComponent {
  private readonly dialog = inject(DialogService);

  /** 0 to 3. */
  readonly cardCount = input(1);
  readonly loading = input(false);
  readonly processing = input(false);
  /** This, the subtitle and the label of Continue come translated. */
  readonly title = input('');
  readonly subTitle = input('');
  readonly continueText = input('');
  /** Shown in the place of everything else. */
  readonly error = input<unknown>();
  readonly continueEnabled = input(false);
  readonly continueLoading = input(false);
  readonly hideContinue = input(false);
  readonly continueOnEnter = input(true);
  readonly fullWidth = input(false);

  readonly continue = output();
  readonly retry = output();

  protected readonly errorText = computed(() => errorToText(this.error()));
  protected readonly canContinue = computed(() => this.continueEnabled() && !this.continueLoading());

  /**
   * Every card hears the key; it belongs to whatever does something with it already. The second of two quick presses was
   * meant for the card before.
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
