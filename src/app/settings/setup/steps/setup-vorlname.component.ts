/*
 * Fetches suggested names as soon as it is created and keeps two pieces of state: the list on
 * offer and the one name waiting for confirmation. From there `chooseName` saves a name and emits
 * `done`, while `cancelName` drops it and returns to the list. Fetching and saving are separate
 * actions, each with its own busy state.
 */
import { Component, type ElementRef, inject, input, output, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { VorlnameSuggestion } from '#app/core/session/account/session-records';
import { SetupService } from '#app/core/session/setup.service';
import { AppStore } from '#app/core/state/app.store';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { action } from '#app/kit/state/action';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { SetupCoachComponent } from '#app/settings/setup/setup-coach.component';
import { SetupWelcomeComponent } from './setup-welcome.component';

/**
 * Offers names to play under. The chosen one can't be changed later, so the pupil is asked once more before it is
 * saved.
 */
@Component({
  selector: 'qlv-setup-vorlname',
  imports: [
    AutofocusDirective,
    MatButton,
    MatProgressBar,
    SetupCoachComponent,
    SetupWelcomeComponent,
    TranslateHtmlPipe,
    TranslatePipe,
  ],
  templateUrl: './setup-vorlname.component.html',
  styleUrl: './setup-vorlname.component.scss',
  host: { '[class.simple]': 'simple()' },
})
export class SetupVorlnameComponent {
  protected readonly store = inject(AppStore);
  private readonly setup = inject(SetupService);

  /** Shows the names without borders. */
  readonly simple = input(false);
  readonly done = output();

  /**
   * Undefined while the heading isn't drawn, hence the optional call in `cancelName`.
   */
  private readonly listHeading = viewChild<ElementRef<HTMLElement>>('listHeading');
  protected readonly vorlNames = signal<readonly VorlnameSuggestion[]>([]);
  /**
   * Null as long as no name is waiting for confirmation.
   */
  protected readonly chosenName = signal<VorlnameSuggestion | null>(null);

  /** Fetches new names. After a failure the names on the screen stay. */
  protected readonly generateNames = action(async () => {
    this.vorlNames.set(await answerOf(this.setup.generateVorlnames$()));
  });
  /**
   * Doesn't touch `chosenName`, so after a failed save the same name is still waiting and can be
   * tried again.
   */
  protected readonly chooseName = action(async (choice: VorlnameSuggestion) => {
    await answerOf(this.setup.saveVorlname(choice));
    this.done.emit();
  });

  constructor() {
    void this.generateNames();
  }

  protected cancelName(): void {
    // Once saving has begun it can't be taken back. Returning to the list now would offer other
    // names while this one is being stored.
    if (this.chooseName.busy()) return;
    this.chosenName.set(null);
    // The timeout lets Angular redraw first, as the heading may not exist until the list is back.
    // Without moving focus, keyboard users would lose their place when the question disappears.
    setTimeout(() => this.listHeading()?.nativeElement.focus());
  }
}
