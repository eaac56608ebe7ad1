/*
 * Shows a farewell whose one button runs `close()`, which tells the parent through `done` and then
 * sends the router on itself.
 */
import { Component, inject, output } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { SetupFarewellComponent } from '#app/settings/setup/setup-farewell.component';
import { routePaths } from '#app/shell/routes/route-paths';

/** Ends the set-up on the teachers' pages, wherever else the wizard would go after its last step. */
@Component({
  selector: 'qlv-setup-dashboard',
  imports: [SetupFarewellComponent, TranslatePipe],
  template: `
    <qlv-setup-farewell [button]="'setupPage.finish' | translate" (pressed)="close()">
      <h1 class="bubble">
        {{ 'setupPage.dashboard' | translate }}<br />
        {{ 'setupPage.dashboardShown' | translate }}
      </h1>
      <p class="bubble">{{ 'setupPage.lastStep' | translate }}<br />{{ 'setupPage.vorlOn' | translate }}</p>
    </qlv-setup-farewell>
  `,
})
export class SetupDashboardComponent {
  private readonly router = inject(Router);

  readonly done = output();

  protected close(): void {
    // The parent's handler runs within `emit()`, so any navigation it starts comes first and is
    // superseded by the one below. In the opposite order the parent's address would win.
    this.done.emit();
    void this.router.navigateByUrl(routePaths.teacher.root);
  }
}
