/*
 * Looks a pupil up by id and hands the record, or just its id, to the tools below. Typing changes
 * only the number in the box; submitting copies it to the sought id, which starts the request.
 * Tools that change a pupil report the id back, and the page then loads that pupil again if it is
 * still the one sought. The school certificate tool takes nothing from the look-up.
 */
import { Component, computed, inject, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import type { PupilRecord } from '#app/core/domain/users/pupil-record';
import { isRefusal } from '#app/core/net/clients/server-text';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { GoneError } from '#app/kit/state/gone';
import { keptValue } from '#app/kit/state/kept-value';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { AdminOrgCertificateRecalcComponent } from '#app/staff/certificates/school/admin-org-certificate-recalc.component';
import { AdminUserCertificateRecalcComponent } from '#app/staff/certificates/user/admin-user-certificate-recalc.component';
import { AdminUserEditComponent } from './admin-user-edit.component';
import { AdminUserGamesComponent } from './admin-user-games.component';
import { AdminUserHeatmapComponent } from './admin-user-heatmap.component';

/** Finds a pupil for the tools that follow below. */
@Component({
  selector: 'qlv-admin-user-page',
  imports: [
    AdminOrgCertificateRecalcComponent,
    AdminUserCertificateRecalcComponent,
    AdminUserEditComponent,
    AdminUserGamesComponent,
    AdminUserHeatmapComponent,
    ButtonSpinnerComponent,
    MatButton,
    MatInputModule,
  ],
  template: `
    <form class="cluster" role="search" (submit)="$event.preventDefault(); findUser()">
      <mat-form-field subscriptSizing="dynamic">
        <input
          #box
          matInput
          type="number"
          min="1"
          placeholder="Search User ID"
          aria-label="Search User ID"
          autocomplete="off"
          [value]="userId() ?? ''"
          (input)="userId.set(box.valueAsNumber || null)"
        />
      </mat-form-field>
      <button matButton="filled" type="submit" [disabled]="!userId()" [showProgress]="lookup.isLoading()">
        <qlv-button-spinner progressIndicator />
        Find
      </button>
    </form>
    <p class="text-danger" role="alert">{{ error() }}</p>
    @if (user(); as pupil) {
      <h2>{{ pupil.first_name }} {{ pupil.last_name }}</h2>
    }
    <qlv-admin-user-games [user]="user()" (updateUser)="reload($event)" />
    <qlv-admin-user-heatmap [user]="user()" />
    <qlv-admin-org-certificate-recalc />
    <qlv-admin-user-certificate-recalc [userId]="user()?.id ?? null" />
    <qlv-admin-user-edit [userId]="user()?.id ?? null" (updateUser)="reload($event)" />
  `,
  styles: `
    p {
      margin: 0;
    }
  `,
  host: { class: 'stack' },
})
export class AdminUserPageComponent {
  private readonly userApi = inject(UserApi);

  /**
   * The number in the box. An empty box yields NaN and 0 is falsy, so both become null, which
   * disables the button.
   */
  protected readonly userId = signal<number | null>(null);
  /**
   * The id last submitted. While it is undefined the look-up stays idle, so nothing is requested
   * when the page opens.
   */
  private readonly soughtId = signal<number | undefined>(undefined);
  protected readonly lookup = resource({
    params: this.soughtId,
    // An empty answer is turned into an error, so that a value of the look-up is always a pupil.
    loader: async ({ params }) => {
      const pupil = await this.userApi.studentDetail(params);
      if (!pupil) throw new GoneError();
      return pupil;
    },
  });
  private readonly found = keptValue(this.lookup, this.soughtId);
  /**
   * Turns undefined into null, which the tools take to mean that no pupil is open.
   */
  protected readonly user = computed((): PupilRecord | null => this.found() ?? null);
  protected readonly error = computed(() => {
    // During a new attempt the old message is hidden. The cause is tested too, because a resource
    // wraps a thrown value that is no Error in one and keeps the original as its cause.
    const failure = this.lookup.error();
    if (!failure || this.lookup.isLoading()) return '';
    return isRefusal(failure) || isRefusal(failure.cause)
      ? 'User not found...'
      : 'The user could not be loaded. Try again.';
  });

  /** Looks the pupil up. The same pupil is loaded again, so that all tools below get a new record. */
  protected findUser(): void {
    // Setting a signal to the value it already holds notifies nobody, so searching for the same id
    // twice would do nothing without the explicit reload.
    const id = this.userId();
    if (!id) return;
    if (id === this.soughtId()) reloadAfterChange(this.lookup);
    else this.soughtId.set(id);
  }

  /** Loads the pupil again after a tool has changed their record. */
  protected reload(id: number): void {
    // A tool may finish late: if a rebuild for pupil 12 ends after 15 was looked up, its event is
    // ignored. The comparison uses the sought id, so a number typed but not submitted has no
    // effect.
    if (id === this.soughtId()) reloadAfterChange(this.lookup);
  }
}
