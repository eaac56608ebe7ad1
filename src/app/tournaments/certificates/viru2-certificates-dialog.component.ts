/*
 * Lets the user pick colour, names and grouping, then saves either the certificates of the
 * leaderboard behind the dialog or the school's whole pack. Those choices form one tuple, which
 * drives both the status on display and the requests for the pack. `download` takes one of two
 * paths: `saveCurrent` makes a single service call, while `savePack` polls through `completePack`
 * and then fetches the finished file. Closing the dialog ends the polling, so the pack's path
 * checks `destroyRef` between its steps. `isOutdated` carries the order from `regenerate` to the
 * polling loop, which may be running already.
 */
import { Component, computed, DestroyRef, inject, linkedSignal, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { MatRadioModule } from '@angular/material/radio';
import { MatSnackBar } from '@angular/material/snack-bar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom, timer } from 'rxjs';
import { CertificateCategory } from '#app/core/net/endpoints/log/log-categories';
import { TeacherActionsLogService } from '#app/core/net/endpoints/log/teacher-actions-log.service';
import type {
  CertificateColour,
  CertificateNameType,
  ViruEvent,
} from '#app/core/net/endpoints/tournament/viru-records';
import type { CertificatePackStatus, LeaderboardNameSettings } from '#app/core/net/endpoints/tournament/viru2-records';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import type { RankedRow, Viru2LeaderboardFilter } from '#app/tournaments/data/leaderboard-records';
import { posterOf } from '#app/tournaments/data/poster-of';
import { Viru2Service } from '#app/tournaments/data/viru2.service';
import type { Viru2LeaderboardKind } from '#app/tournaments/leaderboards/leaderboard-kinds';
import { awardeesOf } from './awardees';

/**
 * The literal `true` tells the two shapes of the dialog's data apart, so that one check of the
 * flag gives typed access to the leaderboard's fields.
 */
interface LeaderboardOnScreen {
  showAllOrSelectedPanel: true;
  activeLeaderboard: Viru2LeaderboardKind;
  leaderboardSettings: Viru2LeaderboardFilter;
  leaderboardNameSettings: LeaderboardNameSettings;
  results: readonly RankedRow[];
}

/** Opened from a leaderboard, the dialog lets the user choose between its certificates and the pack. */
export type CertificatesDialogData = { viru: ViruEvent; adminOverride: boolean } & (
  LeaderboardOnScreen | { showAllOrSelectedPanel: false }
);

type Scope = 'current' | 'all';

/**
 * The pause between two questions to the server. The time of the requests themselves comes on top.
 */
const pollMs = 2000;
/** After so many questions whether the pack is ready, the dialog explains the wait. */
const slowAttempt = 4;

/**
 * Downloads the certificates of the leaderboard on the screen, or a pack with all certificates of the school. The
 * server has to build the pack first.
 */
@Component({
  selector: 'qlv-viru2-certificates-dialog',
  imports: [
    DialogComponent,
    DvIconComponent,
    Loaded,
    LoadingComponent,
    MatButton,
    MatDialogClose,
    MatRadioModule,
    TranslatePipe,
  ],
  templateUrl: './viru2-certificates-dialog.component.html',
  styleUrl: './viru2-certificates-dialog.component.scss',
})
export class Viru2CertificatesDialogComponent {
  protected readonly store = inject(AppStore);
  private readonly data = inject<CertificatesDialogData>(MAT_DIALOG_DATA);
  private readonly destroyRef = inject(DestroyRef);
  private readonly files = inject(FileSaverService);
  private readonly log = inject(TeacherActionsLogService);
  private readonly snackBar = inject(MatSnackBar);
  private readonly translate = inject(TranslateService);
  private readonly viru2Service = inject(Viru2Service);

  /**
   * Null when the dialog was opened without a leaderboard. The title is then null too, and there
   * are no rows to take awardees from.
   */
  protected readonly board = this.data.showAllOrSelectedPanel ? this.data : null;
  protected readonly title =
    this.board && this.viru2Service.buildTitle(this.board.leaderboardSettings, this.board.leaderboardNameSettings);

  protected readonly color = signal<CertificateColour>('full');
  protected readonly nameSettings = signal<CertificateNameType>('real');
  protected readonly grouped = signal(true);
  /**
   * The order is that of the parameters of the service's pack methods, because the tuple is spread
   * into them.
   */
  private readonly packOptions = computed(
    () => [this.data.viru.id, this.color(), this.nameSettings(), this.grouped()] as const,
  );

  private readonly awardees = computed(() =>
    awardeesOf(this.board?.results ?? [], this.nameSettings(), this.data.adminOverride),
  );
  /**
   * Counted once, with the names setting at its initial 'real'; a later change of that setting
   * doesn't update it. The fields it reads have to be initialised above it.
   */
  protected readonly currentLeaderboardCount = this.awardees().length;
  protected readonly selectedLeaderboardGroup = signal<Scope>(this.currentLeaderboardCount ? 'current' : 'all');

  /**
   * A change of colour, names or grouping changes the params and so loads the status anew.
   * `completePack` also writes its answers here.
   */
  protected readonly certificatePackStatus = resource({
    params: this.packOptions,
    loader: ({ params }) => this.viru2Service.getCertificatePackStatus(...params),
  });
  /**
   * The number of certificates in the pack. The last known number stays while a new one is loading, so that the choices
   * don't move.
   */
  protected readonly packCount = linkedSignal<number | undefined, number | undefined>({
    // Reading the value of a resource that has failed throws, hence the check with `hasValue`
    // first.
    source: () => (this.certificatePackStatus.hasValue() ? this.certificatePackStatus.value().count : undefined),
    // If the count goes from 40 to undefined during a reload and then to 12, this gives 40, 40 and
    // 12. Before the first answer it is undefined.
    computation: (count, before) => count ?? before?.value,
  });
  protected readonly selectedLeaderboardCount = computed(() =>
    this.selectedLeaderboardGroup() === 'current' ? this.currentLeaderboardCount : (this.packCount() ?? 0),
  );
  protected readonly imgPreview = computed(() => {
    const example = posterOf(this.data.viru, this.store.languageSettings)?.resultPoster;
    return this.color() === 'full' ? example?.url : example?.bnwUrl;
  });

  protected readonly download = action((scope: Scope) => (scope === 'current' ? this.saveCurrent() : this.savePack()), {
    inline: true,
  });
  /** Set when the server is to build the pack anew. */
  private isOutdated = false;
  /** The pack can be built anew even while a download waits for it, in case it never gets ready. */
  protected readonly canRegenerate = computed(() => {
    const pack = this.certificatePackStatus;
    return !this.download.busy() || (pack.hasValue() && !pack.value().complete);
  });
  /**
   * True during the whole of `savePack`, the fetching and saving of the file included. That is how
   * `loading` comes to be true only for the certificates of the current leaderboard.
   */
  private readonly isPolling = signal(false);
  protected readonly showPackPreparationMessage = signal(false);
  protected readonly fetchingCertificateStatus = computed(
    () => this.isPolling() || this.certificatePackStatus.isLoading(),
  );
  protected readonly loading = computed(() => this.download.busy() && !this.isPolling());
  protected readonly isLocked = computed(() => this.download.busy() || this.fetchingCertificateStatus());

  protected regenerate(): void {
    // Has to be set before the download starts, since the first pass of `completePack` reads and
    // clears it. A loop that is already waiting finds it on its next pass.
    this.isOutdated = true;
    void this.download('all');
  }

  /**
   * Needs a leaderboard: with `board` null, the destructuring throws.
   */
  private async saveCurrent(): Promise<void> {
    const { activeLeaderboard, leaderboardSettings, leaderboardNameSettings } = this.board!;
    const filename = this.translate.instant('viruCertificates.fileName', { name: activeLeaderboard.name });
    await this.viru2Service.downloadCertificates(
      this.data.viru.id,
      this.awardees(),
      leaderboardSettings,
      leaderboardNameSettings,
      { colour: this.color(), grouped: this.grouped(), filename },
      activeLeaderboard,
    );
    this.record('current', this.currentLeaderboardCount);
  }

  private async savePack(): Promise<void> {
    this.isPolling.set(true);
    try {
      const pack = await this.completePack();
      // No pack means that the dialog was closed during the wait. The `finally` block still resets
      // the state.
      if (!pack) return;
      if (!pack.url) throw new Error('The pack is complete, but has no address');
      const file = await this.viru2Service.fetchCertificatePack(pack.url);
      if (this.destroyRef.destroyed) return;
      const name = this.translate.instant('viruCertificates.packName', { name: this.data.viru.name });
      // A slash can't stand in a file name, so an event called "Cup 24/25" gives "Cup 24_25"
      // within the name.
      await this.files.save(file, `${name.replaceAll('/', '_')}.${extensionOf(pack.url, file)}`);
      this.record('all', pack.count);
    } catch (failure) {
      // Closing the dialog has ended the download.
      if (!this.destroyRef.destroyed) throw failure;
    } finally {
      // Drops an order to rebuild that no pass has picked up, for instance after a failure, so
      // that the next download doesn't start with it.
      this.isOutdated = false;
      this.isPolling.set(false);
      this.showPackPreparationMessage.set(false);
    }
  }

  /** Asks the server until the pack is ready. Gives undefined if the dialog is closed before that. */
  private async completePack(): Promise<CertificatePackStatus | undefined> {
    // Read once, so that the whole loop asks about the same pack even if a choice changes
    // meanwhile.
    const options = this.packOptions();
    let notice;
    for (let attempt = 0; !this.destroyRef.destroyed; attempt++) {
      const isRebuilding = this.isOutdated;
      // Cleared before the request, not after it: if `regenerate` sets the flag again during the
      // wait, the check below sees it and doesn't hand out the outdated pack.
      this.isOutdated = false;
      if (isRebuilding) attempt = 0;
      let pack = await (isRebuilding
        ? this.viru2Service.regenerateOrgCertificatePack(...options)
        : this.viru2Service.getCertificatePackStatus(...options));
      // A pack that isn't queued yet is ordered here, and the answer to the order replaces the
      // status. An order to rebuild needs no second one.
      if (!pack.enqueued && !isRebuilding && !this.destroyRef.destroyed) {
        pack = await this.viru2Service.enqueueOrgCertificatePack(...options);
      }
      if (this.destroyRef.destroyed) break;
      this.certificatePackStatus.set(pack);
      // What answers an order to rebuild may still be the old pack.
      if (pack.complete && !isRebuilding && !this.isOutdated) {
        notice?.dismiss();
        return pack;
      }
      // Only the first pass, or one that has just ordered a rebuild and so reset `attempt` to 0,
      // opens the notice. It is dismissed early if the pack gets ready within its 15 seconds.
      if (!attempt && pack.enqueued && !pack.complete) {
        notice = this.snackBar.open(this.translate.instant('viruCertificates.beingBuilt'), '', { duration: 15_000 });
      }
      // Attempts count from 0, so the explanation appears with the fifth question, after four
      // pauses or at least 8 seconds. A rebuild hides it again.
      this.showPackPreparationMessage.set(attempt >= slowAttempt);
      // Closing the dialog completes the timer without a value. `firstValueFrom` would then
      // reject, but the default lets the loop end by its own condition.
      await firstValueFrom(timer(pollMs).pipe(takeUntilDestroyed(this.destroyRef)), { defaultValue: 0 });
    }
    return undefined;
  }

  /**
   * The log entry isn't awaited, so the download doesn't wait for it.
   */
  private record(scope: Scope, certCount: number): void {
    void this.log.logCertificateDownload(CertificateCategory.CustomCompetition, {
      scope,
      fileType: this.grouped() ? 'single' : 'multiple',
      colorType: this.color(),
      nameType: this.nameSettings(),
      certCount,
      viruId: this.data.viru.id,
    });
  }
}

/** Takes the ending from the file's address or, if that has none, from the file's type. */
function extensionOf(url: string, { type }: Blob): string {
  // Only the path is searched: `pack.zip?v=1.2` gives "zip", not "2". The base lets a relative
  // address be parsed as well.
  return /\.(\w+)$/.exec(new URL(url, document.baseURI).pathname)?.[1] ?? (type.includes('zip') ? 'zip' : 'pdf');
}
