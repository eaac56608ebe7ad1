import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { LogoutService } from '#app/core/session/logout.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { SplashComponent } from '#app/shell/splash/splash.component';

/**
 * Throws away what the client keeps on this device and starts it afresh. Finished games that wait for the server stay.
 */
@Component({
  selector: 'qlv-reset',
  imports: [LoadingComponent, SplashComponent, TranslatePipe],
  template: `
    <qlv-splash align="justify-center items-center" [backdrop]="store.appInfo.id === 'cogwick'">
      <h1 role="status">{{ 'errorBox.resetting' | translate }}</h1>
      <qlv-loading />
    </qlv-splash>
  `,
})
export class ResetComponent {
  protected readonly store = inject(AppStore);
  private readonly router = inject(Router);
  private readonly logout = inject(LogoutService);

  constructor() {
    void this.reset();
  }

  private async reset(): Promise<void> {
    // The session ends first: if it went on in memory, the next answer would write it back.
    const steps = [
      () => this.logout.logout(20, 'reset', false),
      () => this.logout.reset(),
      // The address leaves the history too, or the way back would clear the device again.
      () => this.router.navigateByUrl('/', { replaceUrl: true }),
    ];
    for (const step of steps) {
      try {
        await step();
      } catch (error) {
        console.warn('A step of the reset failed:', error);
      }
    }
    location.reload();
  }
}
