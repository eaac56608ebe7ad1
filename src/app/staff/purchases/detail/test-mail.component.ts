/*
 * Asks for an address and sends one test e-mail to it, through a function that the parent passes
 * in. Submitting the form leads through a check for an empty address to an action, which asks for
 * confirmation, sends, and reports the outcome in an alert. While the action is busy, the field
 * and the button are disabled.
 */
import { Component, input, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { errorToText } from '#app/core/net/clients/error-to-text';
import type { TestEmailResult } from '#app/core/net/endpoints/staff/purchase-records';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { injectOpenOutcomeText } from '#app/staff/shown/open-outcome';

/** Sends one of the purchase's e-mails to any address, as a test. */
@Component({
  selector: 'qlv-test-mail',
  imports: [DvIconComponent, LoadingComponent, MatButton, MatInputModule],
  template: `
    <h4>{{ name() }}</h4>
    <p><ng-content /></p>
    <form (submit)="$event.preventDefault(); press()">
      <mat-form-field subscriptSizing="dynamic">
        <input
          #field
          matInput
          type="text"
          inputmode="email"
          autocomplete="off"
          placeholder="name@example.com"
          [attr.aria-label]="name() + ': address'"
          [value]="address()"
          [disabled]="sendTest.busy()"
          (input)="address.set(field.value)"
        />
      </mat-form-field>
      <button matButton="filled" type="submit" [disabled]="!address() || sendTest.busy()">
        @if (sendTest.busy()) {
          <qlv-loading matButtonIcon [mini]="true" />
        } @else {
          <dv-icon matButtonIcon fontIcon="send" />
        }
        {{ sendTest.busy() ? 'Sending...' : 'Send' }}
      </button>
    </form>
  `,
  styles: `
    h4 {
      margin: var(--space-3) 0 0;
    }
    p {
      margin: var(--space-1) 0 var(--space-2);
      color: var(--text-dim);
      font-size: var(--text-sm);
    }
    form {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-3);
    }
    mat-form-field {
      flex: 1 1 200px;
    }
  `,
})
export class TestMailComponent {
  private readonly openOutcomeText = injectOpenOutcomeText();

  /**
   * Decides the heading, the label of the field and the wording of the messages. It does not
   * choose the request, so the parent must pass a matching function in "send".
   */
  readonly name = input.required<'Welcome Email' | 'Admin Notification Email'>();
  readonly purchaseId = input.required<number>();
  readonly send = input.required<(purchaseId: number, to: string) => Promise<TestEmailResult>>();

  protected readonly address = signal('');

  /**
   * The form calls this on submit. An empty address does nothing, and the promise of the action is
   * deliberately not awaited.
   */
  protected press(): void {
    if (this.address()) void this.sendTest();
  }

  protected readonly sendTest = action(async () => {
    // Read once, before the request, so that the question, the request and the message afterwards
    // all concern the same purchase and e-mail, even if an input changes while the sending goes
    // on.
    const [id, to, isWelcome] = [this.purchaseId(), this.address(), this.name() === 'Welcome Email'];
    const mail = isWelcome ? 'welcome email' : 'admin notification email';
    // Declining ends the action before any request, and the typed address stays in the field.
    if (!window.confirm(`Send ${mail} to ${to} for purchase #${id}?`)) return;
    try {
      // The first pair of brackets reads the input signal, the second calls the function in it. A
      // message from the service takes precedence over the fixed text, which also replaces an
      // empty one.
      const { message } = await this.send()(id, to);
      window.alert(message || `${isWelcome ? 'Welcome' : 'Admin'} email sent successfully!`);
    } catch (error) {
      console.error(`Error sending ${isWelcome ? 'welcome' : 'admin'} email:`, errorToText(error));
      // Some errors have a text of their own from openOutcomeText. When it returns null or
      // undefined, the general failure message is used.
      window.alert(this.openOutcomeText(error) ?? `Failed to send email: ${errorToText(error)}`);
    }
  });
}
