import { Component, inject, output } from '@angular/core';
import { Router } from '@angular/router';
import { SetupFarewellComponent } from '#app/settings/setup/setup-farewell.component';
import { routePaths } from '#app/shell/routes/route-paths';

@Component({
  selector: 'qlv-setup-dashboard',
  imports: [SetupFarewellComponent],
  template: `
    <qlv-setup-farewell button="Finish" (pressed)="close()">
      <h1 class="bubble">
        This is your dashboard. Here you can quickly view and navigate to different parts of the site.<br />
        This is the page that you'll see when you login.
      </h1>
      <p class="bubble">This is the last step of your setup.<br />Vorl on!!</p>
    </qlv-setup-farewell>
  `,
})
export class SetupDashboardComponent {
  private readonly router = inject(Router);

  readonly done = output();

  protected close(): void {
    this.done.emit();
    void this.router.navigateByUrl(routePaths.teacher.root);
  }
}
