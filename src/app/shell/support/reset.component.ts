import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { clearDevice } from '#app/core/storage/clear-device';
import { StorageService } from '#app/core/storage/storage.service';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { SplashComponent } from '#app/shell/splash/splash.component';

/** Throws away what the client keeps on this device and starts it afresh. Finished games that wait for the server stay. */
@Component({
  selector: 'qlv-reset',
  imports: [LoadingComponent, SplashComponent],
  template: `
    <qlv-splash align="justify-center items-center" [backdrop]="store.appInfo.id === 'cogwick'">
      <h1 role="status">Resetting...</h1>
      <qlv-loading />
    </qlv-splash>
  `,
})
export class ResetComponent {
  protected readonly store = inject(AppStore);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);

  constructor() {
    void this.reset();
  }

  private async reset(): Promise<void> {
    const steps = [() => this.deleteCookies(), () => clearDevice(this.storage), () => this.router.navigateByUrl('/')];
    for (const step of steps) {
      try {
        await step();
      } catch (error) {
        console.warn('A step of the reset failed:', error);
      }
    }
    location.reload();
  }

  private deleteCookies(): void {
    for (const cookie of document.cookie.split(';')) {
      const name = cookie.split('=')[0].trim();
      document.cookie = `${name}=; max-age=0`;
      document.cookie = `${name}=; max-age=0; path=/`;
    }
  }
}
