import { Component, computed, DestroyRef, inject, input, linkedSignal, output, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import type { AdminUserSummary } from '#app/core/net/endpoints/staff/admin-records';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { failureText, refusalPhrase } from '#app/core/net/clients/server-text';
import { DvCardComponent } from '#app/kit/cards/card.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { action } from '#app/kit/state/action';
import { untouchedValues } from '#app/kit/state/untouched-values';

const namesOf = (summary: AdminUserSummary | null) => ({
  firstName: summary?.firstName ?? '',
  lastName: summary?.lastName ?? '',
});

/** Edits a pupil's name, and the id that the pupil has in the school's information system. */
@Component({
  selector: 'qlv-admin-user-edit',
  imports: [DvCardComponent, LoadingComponent, MatButton, MatInputModule, TranslatePipe],
  templateUrl: './admin-user-edit.component.html',
  styles: `
    p {
      margin: 0;
    }
  `,
})
export class AdminUserEditComponent {
  private readonly api = inject(AdminApi);
  private readonly destroyRef = inject(DestroyRef);
  private readonly notices = inject(NoticesService);
  private readonly translate = inject(TranslateService);

  readonly userId = input<number | null>(null);
  /** Id of the pupil whose name was changed. */
  readonly updateUser = output<number>();

  protected readonly loaded = resource({
    params: () => this.userId() ?? undefined,
    loader: ({ params }) => this.api.getAdminUserSummary(params),
  });
  protected readonly summary = computed(() => (this.loaded.hasValue() ? this.loaded.value() : null));
  protected readonly currentWondeId = computed(() => this.summary()?.wondeId || null);

  protected readonly firstName = linkedSignal(() => this.summary()?.firstName ?? '');
  protected readonly lastName = linkedSignal(() => this.summary()?.lastName ?? '');
  protected readonly wondeIdInput = linkedSignal(() => this.summary()?.wondeId ?? '');
  protected readonly basicDirty = computed(() => {
    const summary = this.summary();
    return (
      !!summary && (this.firstName() !== (summary.firstName ?? '') || this.lastName() !== (summary.lastName ?? ''))
    );
  });
  protected readonly wondeDirty = computed(() => this.wondeIdInput().trim() !== (this.currentWondeId() ?? ''));

  protected readonly loadError = computed(() => (this.loaded.isLoading() ? undefined : this.loaded.error()));
  /** The pupil whom the latest change was for. Its failure isn't shown beside another pupil. */
  private readonly changed = signal<number | null>(null);
  protected readonly error = computed((): string | null => {
    const failure = this.loadError();
    if (failure) return this.wordFor(failure, 'errorLoad');
    const refusal = this.changed() === this.userId() && this.change.failure();
    return refusal ? (refusal.error as Error).message : null;
  });

  /**
   * Sends a change and shows the pupil as the service returns it. After a failure the typed text stays. A change that
   * waits for the one before is still for the pupil who was open when it was made.
   */
  protected readonly change = action(
    async (userId: number, errorKey: string, send: (userId: number) => Promise<AdminUserSummary>) => {
      this.changed.set(userId);
      try {
        const summary = await send(userId);
        if (this.userId() === userId) this.loaded.set(summary);
      } catch (failure) {
        // If the user has gone on to another pupil, a notice tells of the failure.
        if (this.destroyRef.destroyed || this.userId() !== userId) {
          const title = `${this.translate.instant('ADMIN.userEdit.title')}: ${userId}`;
          const message = refusalPhrase(failure) ?? { key: `ADMIN.userEdit.${errorKey}` };
          void this.notices.failure(failure, { title, message });
        }
        throw new Error(this.wordFor(failure, errorKey));
      }
    },
    { inline: 'only' },
  );

  protected async saveBasic(): Promise<void> {
    const userId = this.userId();
    const saved = namesOf(this.summary());
    const own = { firstName: this.firstName().trim(), lastName: this.lastName().trim() };
    if (!userId || !this.basicDirty()) return;
    const isSaved = await this.change(userId, 'errorSaveName', async (id) => {
      // Both names are sent, and a colleague may have changed the other one meanwhile.
      const latest = namesOf(await this.api.getAdminUserSummary(id));
      const untouched = untouchedValues({ saved, own, latest }, [['firstName'], ['lastName']]);
      return this.api.updateAdminUserBasic(id, { ...own, ...untouched });
    });
    if (isSaved) this.updateUser.emit(userId);
  }

  protected saveWondeId(): void {
    const [userId, wondeId] = [this.userId()!, this.wondeIdInput().trim()];
    // For an empty id nothing is sent, and the hint stands where a failure would.
    if (!wondeId) void this.change(userId, 'wondeEmptyHint', () => Promise.reject(new Error()));
    else if (this.wondeDirty())
      void this.change(userId, 'errorSetWonde', (id) => this.api.setAdminUserWondeId(id, wondeId));
  }

  protected removeWondeId(): void {
    const wondeId = this.currentWondeId();
    if (!wondeId || !confirm(this.translate.instant('ADMIN.userEdit.wondeConfirmRemove', { wondeId }))) return;
    void this.change(this.userId()!, 'errorRemoveWonde', (id) => this.api.deleteAdminUserWondeId(id));
  }

  private wordFor(failure: unknown, key: string): string {
    return failureText(failure) ?? this.translate.instant(`ADMIN.userEdit.${key}`);
  }
}
