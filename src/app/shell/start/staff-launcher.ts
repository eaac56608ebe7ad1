/*
 * Waits for an administrator with the override on, then loads the launcher's code and hangs the
 * component on the body, outside the shell's template. It must be called in an injection context,
 * as the shell's constructor does.
 */
import { ApplicationRef, createComponent, DOCUMENT, effect, EnvironmentInjector, inject } from '@angular/core';
import { AdminService } from '#app/core/platform/admin.service';
import { loadCode } from '#app/core/platform/load-code';
import { untilLoaded } from '#app/core/platform/once';
import { AppStore } from '#app/core/state/app.store';

/** Brings the staff's floating button once a staff member has switched the override on; it stays for the whole run. */
export function bringStaffLauncher(): void {
  const admin = inject(AdminService);
  const app = inject(ApplicationRef);
  const document = inject(DOCUMENT);
  const environmentInjector = inject(EnvironmentInjector);
  const store = inject(AppStore);
  const attach = async () => {
    const { AdminLauncherComponent } = await loadCode(() => import('#app/staff/launcher/admin-launcher.component'));
    const launcher = createComponent(AdminLauncherComponent, { environmentInjector });
    // A component made by hand is in no template; without this the application's change detection
    // would pass it by.
    app.attachView(launcher.hostView);
    document.body.append(launcher.location.nativeElement);
  };
  const waiting = effect(() => {
    if (!admin.enabled() || !store.isAdmin) return;
    // Ends the effect before the load begins, so that a later change of either condition can't
    // attach a second launcher.
    waiting.destroy();
    void untilLoaded('The staff launcher is missing:', attach);
  });
}
