/*
 * Loads the scores of a battle, shows how many certificates they yield, and passes the choices in
 * the form on to `CompetitionCertService`. The form's `downloadType` and the `leaderboardType`
 * input together decide the scope: `chosen` combines them, and `submit` branches on it. Scores are
 * fetched once per battle by `scores` and given to `submit` as arguments, so a download doesn't
 * fetch them again.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvRadioGroupComponent } from '#app/kit/dv/inputs/dv-radio-group.component';
import { DvBottomContainerComponent } from '#app/kit/dv/pages/dv-bottom-container.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { BackgroundJobProgressSnackBarComponent } from '#app/kit/state/background-job-progress-snack-bar.component';
import { type CertificateOptions, CompetitionCertService } from './competition-cert.service';
import { getCertificateCounts, type GroupScores, type UserScores } from './podiums';

/**
 * Each `count` is the name of a field in the result of `getCertificateCounts`. `as const` keeps it
 * a literal type, so it can index that result.
 */
const leaderboards = {
  pupil: {
    icon: 'person',
    title: 'competition.playerLeaderboard',
    choice: 'competition.currentLeaderboardPlayer',
    count: 'playerLeaderboard',
  },
  band: {
    icon: 'group',
    title: 'competition.groupLeaderboard',
    choice: 'competition.currentLeaderboardGroup',
    count: 'groupLeaderboard',
  },
} as const;

/** Asks which certificates of a battle are wanted, and downloads them. */
@Component({
  selector: 'qlv-competition-certificates',
  imports: [
    BackgroundJobProgressSnackBarComponent,
    DvBottomContainerComponent,
    DvButtonComponent,
    DvIconComponent,
    DvRadioGroupComponent,
    Loaded,
    LoadExternallyPipe,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './competition-certificates.component.html',
  styleUrl: './competition-certificates.component.scss',
})
export class CompetitionCertificatesComponent {
  private readonly api = inject(CompetitionApi);
  private readonly certService = inject(CompetitionCertService);
  private readonly fields = inject(NonNullableFormBuilder);

  readonly competition = input.required<Competition>();
  readonly hasScores = input(false);
  /** The leaderboard that the teacher came from. Without one, as from the awards, all certificates are made. */
  readonly leaderboardType = input<'pupil' | 'band'>();

  protected readonly form = this.fields.group({
    downloadType: this.fields.control<'current' | 'all'>('current'),
    nameType: this.fields.control<CertificateOptions['nameType']>('real'),
    colorType: this.fields.control<CertificateOptions['colorType']>('full'),
    fileType: this.fields.control<CertificateOptions['fileType']>('single'),
  });
  /**
   * `computed` can't track a form control, hence the signal. `valueChanges` emits nothing until
   * the first change, so the initial value is repeated here and must match the one in the form.
   */
  private readonly downloadType = toSignal(this.form.controls.downloadType.valueChanges, { initialValue: 'current' });

  protected readonly leaderboard = computed(() => {
    const type = this.leaderboardType();
    return type && leaderboards[type];
  });
  /** The leaderboard whose certificates are wanted. Undefined when all are. */
  protected readonly chosen = computed(() => (this.downloadType() === 'current' ? this.leaderboard() : undefined));

  protected readonly scores = resource({
    // Undefined parameters leave the resource idle, so a battle without scores sends no request. A
    // change of either input loads anew.
    params: () => (this.hasScores() ? this.competition() : undefined),
    loader: async ({ params: { id, startTs, endTs } }) => {
      // The requests run one after the other, and if either fails the whole resource is in error;
      // there is never a count from half the scores.
      const users = await this.api.getRecurringUserScores(id, startTs, endTs);
      const groups = await this.api.getRecurringGroupScores(id, startTs, endTs);
      // Counted with the same podium functions that pick the awards, so the number shown equals
      // the number made: 3 players, 2 groups and 4 places within groups give 9.
      return { users, groups, counts: getCertificateCounts(users, groups) };
    },
  });

  protected readonly submit = action(
    (users: UserScores, groups: GroupScores) => {
      const { nameType, colorType, fileType } = this.form.getRawValue();
      // `downloadType` is left out because the service copies the options into its log record.
      const options = { nameType, colorType, fileType };
      const battle = this.competition();
      // `chosen` is empty in two cases: "all" is selected, or no leaderboard was given. In the
      // second, even the default "current" makes all certificates.
      if (!this.chosen()) return this.certService.getAllCompetitionCertificate(battle, options, users, groups);
      return this.leaderboardType() === 'pupil'
        ? this.certService.getUserCompetitionCertificate(battle, options, users)
        : this.certService.getGroupCertificate(battle, options, groups);
    },
    { failureKey: 'ruzaCertificates.downloadError' },
  );
}
