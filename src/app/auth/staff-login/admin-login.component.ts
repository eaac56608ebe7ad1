/*
 * Puts up a form with one password field and hands what was typed to `AdminApi.login`. Input
 * events write into the `val` signal, which feeds the field's value and decides whether the button
 * works. Submitting stops the browser's own form post, which would reload the page, and runs the
 * `login` action; its busy state and its failure come back to the template. The disabled button
 * also keeps the Enter key from submitting, so neither an empty password nor a second attempt
 * during a running one is sent.
 */
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { isRefusal } from '#app/core/net/clients/server-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { action } from '#app/kit/state/action';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';

/** Makes the service's staff sign in once more, for their own area. It belongs to the route "login" of that area. */
@Component({
  selector: 'qlv-admin-login',
  imports: [AutofocusDirective, CenterPageComponent, MatButton, MatFormField, MatInput, MatLabel, PageComponent],
  template: `
    <qlv-page>
      <qlv-center-page align="items-center" [pad]="true" [width]="200">
        <h1 class="sr-only">Login</h1>
        <form class="card" (submit)="$event.preventDefault(); login()">
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>Val</mat-label>
            <input
              matInput
              qlvAutofocus
              type="password"
              autocomplete="off"
              [value]="val()"
              (input)="val.set($any($event.target).value)"
            />
          </mat-form-field>
          @if (login.failure(); as failure) {
            <p role="alert">{{ failure.text }}</p>
          }
          <button matButton="filled" [disabled]="!val() || login.busy()">Login</button>
        </form>
      </qlv-center-page>
    </qlv-page>
  `,
  styles: `
    .card {
      display: grid;
      gap: var(--space-4);
      padding: var(--space-4);
      border-radius: var(--radius-lg);
      background: var(--surface);
      color: var(--on-surface);
      box-shadow: var(--shadow-2);
    }
  `,
})
export class AdminLoginComponent {
  private readonly api = inject(AdminApi);

  /** The password. The service calls it so, and so does the field. */
  protected readonly val = signal('');
  /**
   * Reads `val` when it runs, not when it is set up, so the latest text is sent. A failure that
   * `isRefusal` accepts gets the text about wrong credentials; others get null instead of that
   * key.
   */
  protected readonly login = action(() => this.api.login(this.val()), {
    failureKey: (failure) => (isRefusal(failure) ? 'LOGIN.error.invalidCredentials' : null),
    inline: true,
  });
}
