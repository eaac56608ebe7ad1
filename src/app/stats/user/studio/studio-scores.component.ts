import { Component, computed, DestroyRef, inject, input, linkedSignal, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import type { PupilRecord } from '#app/core/domain/users/pupil-record';
import { answerOf } from '#app/core/net/clients/answer-of';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import type { StudioGameEntry } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { studioGamesForSpeed, UserStatsService } from '#app/game/stats/user-stats.service';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';
import { BackgroundJobProgressSnackBarComponent } from '#app/kit/state/background-job-progress-snack-bar.component';
import { CertificateDialogService } from '#app/stats/certificates/certificate-dialog.service';
import { type CertificatePupil, certifiedStatuses } from '#app/stats/certificates/certificate-records';
import { fullNameOf } from '#app/stats/user/stats-user';
import { StudioRecordApi } from './studio-record.api';
import { StudioSpeedComponent } from './studio-speed.component';

/**
 * Shows a pupil's first and latest games in the Studio, with the speeds that follow from them. It also has the button
 * for certificates.
 */
@Component({
  selector: 'qlv-studio-scores',
  imports: [
    BackgroundJobProgressSnackBarComponent,
    DatePipe,
    DvIconButtonComponent,
    DvIconComponent,
    Loaded,
    LoadingComponent,
    MatButton,
    StudioSpeedComponent,
    TranslatePipe,
  ],
  templateUrl: './studio-scores.component.html',
  styleUrl: './studio-scores.component.scss',
  host: { class: 'stack', '[class.paper]': '!noBorder()' },
})
export class StudioScoresComponent {
  protected readonly store = inject(AppStore);
  private readonly studioRecordApi = inject(StudioRecordApi);
  private readonly gameApi = inject(GameApi);
  private readonly userApi = inject(UserApi);
  private readonly userStats = inject(UserStatsService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly certificates = inject(CertificateDialogService);
  private readonly destroyRef = inject(DestroyRef);

  readonly firstGames = input<readonly StudioGameEntry[] | null>();
  readonly lastGames = input<readonly StudioGameEntry[] | null>();
  readonly user = input.required<PupilRecord>();
  /** Lets teachers delete games. */
  readonly deleteOption = input<boolean>();
  readonly noBorder = input(false);

  /** These three are what the host has given. After a game is deleted, they are loaded anew here. */
  private readonly first = linkedSignal(this.firstGames);
  private readonly last = linkedSignal(this.lastGames);
  protected readonly pupil = linkedSignal(this.user);

  protected readonly fullNameOf = fullNameOf;
  protected readonly studioGamesForSpeed = studioGamesForSpeed;
  protected readonly mayDelete = computed(() => this.store.isManager && !!this.deleteOption());
  protected readonly highest = computed(() => this.pupil().highest_vorlspeed);
  protected readonly lists = computed(() => [
    {
      title: 'userPage.firstStatusGames',
      speedLabel: 'userPage.baselineSpeed',
      speed: this.pupil().studio_baseline,
      games: this.first(),
    },
    {
      title: 'userPage.recentStatusGames',
      speedLabel: 'userPage.currentSpeed',
      speed: this.pupil().average_time,
      games: this.last(),
    },
  ]);

  /** The statuses that the pupil has reached. They belong to a maths class, so without one there are none. */
  protected readonly record = resource({
    params: () => {
      const { id, maths_band: band } = this.user();
      const bandId = typeof band === 'number' ? band : band?.id;
      return bandId ? { bandId, id } : undefined;
    },
    loader: ({ params }) => this.studioRecordApi.studioUserSingle(Number(this.store.org?.id), params.bandId, params.id),
  });
  /** Certificates exist only for the statuses of the main edition. Without a record there is nothing to print. */
  protected readonly hasCertificates = computed(() => {
    const hasNoRecord = this.record.status() === 'idle' || (this.record.hasValue() && !this.record.value());
    return this.store.vorlStatuses[1] in certifiedStatuses && !hasNoRecord;
  });

  protected readonly downloadCertificate = action(async () => {
    const record = this.record.value();
    if (!record) return;
    const data = { students: [this.withBestStatus(record)], singleCert: true };
    await this.certificates.askAndDownload(data, this.destroyRef);
  });

  protected readonly deleteGame = action(async ({ timestamp }: StudioGameEntry) => {
    const { id } = this.pupil();
    const left = await answerOf(this.gameApi.deleteGame(id, timestamp));
    // Both lists come with the latest game first. The first games are shown from the earliest on.
    this.first.set(this.userStats.convertGameHistoryObjToArr(left.first10_studio).reverse());
    this.last.set(this.userStats.convertGameHistoryObjToArr(left.last10_studio));
    reloadAfterChange(this.record);
    // The game is deleted, even if its pupil can't be loaded anew.
    const recalculated = await this.userApi.studentDetail(id).catch(() => null);
    if (recalculated) this.pupil.set(recalculated);
  });

  protected async confirmDelete(game: StudioGameEntry): Promise<void> {
    const sure = await this.confirmation.ask({
      title: { key: 'userStats.deleteGame' },
      message: { key: 'userStats.deleteGameQuestion' },
      action: { key: 'COMMON.delete' },
      warnAction: true,
    });
    if (sure) await this.deleteGame(game);
  }

  protected scoreKey(score: number): string {
    return score === 0 ? 'userPage.anyPoint' : score > 1 ? 'userPage.points' : 'userPage.point';
  }

  protected isOwn({ id }: CertificatePupil): boolean {
    return Number(id) === Number(this.store.user?.id);
  }

  private withBestStatus(record: CertificatePupil): CertificatePupil {
    // Levels count from 0, statuses from 1. Without any level there is no certificate, whatever the status.
    const levels = record.levels?.map(({ level }) => level) ?? [];
    const best = this.store.vorlStatuses[(levels.length ? Math.min(...levels) : 0) + 1];
    return { ...record, best_vorlstatus: certifiedStatuses[best]?.name };
  }
}
