import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { AutofocusDirective } from '#app/kit/widgets/autofocus.directive';

/** Lifts the session of the service's staff to their own area. For the route "login" of that area. */
@Component({
  selector: 'qlv-admin-login',
  imports: [
    AutofocusDirective,
    CenterPageComponent,
    MatButton,
    MatFormField,
    MatInput,
    MatLabel,
    PageComponent,
    TranslatePipe,
  ],
  template: `
    <qlv-page>
      <qlv-center-page align="items-center" [width]="200">
        <form class="card" (submit)="login($event)">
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
          @if (isRefused()) {
            <p role="alert">{{ 'LOGIN.error.invalidCredentials' | translate }}</p>
          }
          <button matButton="filled" [disabled]="!val() || sending()">Login</button>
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

  protected readonly val = signal('');
  protected readonly sending = signal(false);
  protected readonly isRefused = signal(false);

  protected async login(event: Event): Promise<void> {
    event.preventDefault();
    this.sending.set(true);
    this.isRefused.set(false);
    await this.api.login(this.val()).catch(() => this.isRefused.set(true));
    this.sending.set(false);
  }
}
