/*
 * Guides a manager through numbered sub-steps, offering a button at 1, 2 and 6. The constructor
 * picks up the saved sub-step, `continue` acts on the present one, and `addBand` makes the class
 * before jumping to 3 and navigating to that class. Each change goes through `goTo`, which keeps
 * the session's setup service and the local signal on the same number. At 6 the component only
 * emits `next` and leaves the rest to its host.
 */
import { Component, inject, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import type { BandRecord } from '#app/core/domain/band-record';
import { BandService } from '#app/core/domain/band.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { SetupService } from '#app/core/session/setup.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { SetupCoachComponent } from '#app/settings/setup/setup-coach.component';

/** Text keys of what the mascot says at each step within this one. */
const bubbles: Readonly<Record<number, readonly string[]>> = {
  1: ['setupPage.firstBand.whatFor', 'setupPage.firstBand.create'],
  2: ['setupPage.firstBand.name'],
  3: ['setupPage.firstBand.welcome', 'setupPage.firstBand.addStudents'],
  4: ['setupPage.firstBand.sections'],
  5: ['setupPage.firstBand.drag'],
  6: ['setupPage.firstBand.schedules'],
};

/** Leads a manager through making the school's first class. */
@Component({
  selector: 'qlv-setup-org',
  imports: [MatButton, MatFormField, MatInput, SetupCoachComponent, TranslatePipe],
  template: `
    <qlv-setup-coach [small]="subStep() > 2">
      @for (text of bubbles[subStep()]; track text) {
        <p class="bubble">{{ text | translate }}</p>
      }
      <form class="cluster" (submit)="$event.preventDefault(); continue()">
        @if (subStep() === 2) {
          <mat-form-field subscriptSizing="dynamic">
            <input
              #name
              matInput
              [placeholder]="'setupPage.bandName' | translate"
              [attr.aria-label]="'setupPage.bandName' | translate"
              (input)="bandName.set(name.value)"
            />
          </mat-form-field>
        }
        <!-- The steps between are taken on the pages of the new class. -->
        @if (subStep() < 3 || subStep() === 6) {
          <button matButton="filled" type="submit" [disabled]="subStep() === 2 && !bandName().trim()">
            {{ 'COMMON.continue' | translate }}
          </button>
        }
      </form>
    </qlv-setup-coach>
  `,
  styles: `
    :host {
      max-inline-size: 100%;
    }
  `,
})
export class SetupOrgComponent {
  private readonly bands = inject(BandService);
  private readonly message = inject(MessageService);
  private readonly setup = inject(SetupService);

  readonly next = output();

  protected readonly bubbles = bubbles;
  protected readonly subStep = signal(1);
  protected readonly bandName = signal('');
  /** The class that was made. If loading fails after that, another try doesn't make a second one. */
  private selectedBand?: BandRecord;

  private readonly addBand = action(async () => {
    if (!this.selectedBand) {
      // Read once, so the save and the search after a lost answer use the same name even if the
      // field changes meanwhile.
      const name = this.bandName();
      // These ids must be collected before saving, because names needn't be unique. If classes 4
      // and 9 exist and 4 has the same name, a later list of 4, 9 and 12 still yields 12 as the
      // new one.
      const known = (await this.bands.getBands()).map(({ id }) => id);
      this.selectedBand = await despiteLostAnswer(
        () => this.bands.saveNewBand({ favourite: true, name, band_type: 'maths' }),
        async () => (await this.bands.getBands(true)).find((band) => band.name === name && !known.includes(band.id)),
      );
      // Stands inside the condition, so that a second try with the class already made doesn't
      // announce it again.
      this.message.success({ key: 'setupPage.firstBand.added' });
    }
    // A retry comes straight here. Sub-step 3 is set only after this answer, so a failure leaves
    // the manager at 2 with the button still there to try again.
    await answerOf(this.bands.getBands$());
    // Set before navigating, so that the setup service already holds sub-step 3 when it is asked
    // to open the page of the class.
    this.goTo(3);
    this.setup.navigateToStep(this.selectedBand.id);
  });

  /**
   * A saved id counts only if it is one digit, a point and one more digit. Ids such as 5 or 5.12
   * don't match and start at sub-step 1.
   */
  constructor() {
    // The saved progress has the step within this one as its fraction: 5.4 is its fourth.
    this.goTo(Number(/^\d\.(\d)$/.exec(String(this.setup.currentPhaseStepId))?.[1] ?? 1));
  }

  /**
   * Sub-steps 3 to 5 fall through without effect. At 2 the button is disabled while the name is
   * blank, which also keeps the Enter key from submitting, so `addBand` isn't started from the
   * form without a name.
   */
  protected continue(): void {
    if (this.subStep() === 1) this.goTo(2);
    else if (this.subStep() === 2) void this.addBand();
    else if (this.subStep() === 6) this.next.emit();
  }

  /**
   * Writes both copies of the number. Setting only the signal would change the screen but leave
   * the setup service at the old sub-step.
   */
  private goTo(subStep: number): void {
    this.setup.currentStepId = subStep;
    this.subStep.set(subStep);
  }
}
