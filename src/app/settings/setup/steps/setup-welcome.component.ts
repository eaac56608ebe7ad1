import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';

/** The mascot introduces himself, at the first step that a user sees. */
@Component({
  selector: 'qlv-setup-welcome',
  imports: [TranslatePipe],
  template: `
    <h1>{{ 'setupPage.welcome' | translate: { appName } }}</h1>
    <p class="bubble" [innerHTML]="'setupPage.yourCoach' | translate"></p>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class SetupWelcomeComponent {
  protected readonly appName = inject(AppStore).appInfo.name;
}
