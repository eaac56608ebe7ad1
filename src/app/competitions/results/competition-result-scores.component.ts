/*
 * Draws one leaderboard row from a score record and the position that its host gives it. Whether
 * the record is read as a player or a side follows from the `type` input, and nearly everything
 * else follows from that: the avatar, the name, the second label and the mark on the user's own
 * row. The bar's length is the score as a percentage of the best one. Sorting and ranking are left
 * to the host.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { GroupFormatter } from '#app/competitions/group-formatter';
import { NameFormatterService } from '#app/core/domain/names/name-formatter.service';
import type {
  CompetitionGroupScore,
  CompetitionUserScore,
} from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { RoleId } from '#app/core/state/codes';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { DvLeaderboardPositionComponent } from '#app/kit/dv/dv-leaderboard-position.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';

/** A side with the mean of its players, or a single player. */
export type ScoreRow =
  (CompetitionGroupScore & { userId?: undefined }) | (CompetitionUserScore & { userAvg?: undefined });

/** One row of a leaderboard: a side or a player of a battle, over a bar as long as its score. */
@Component({
  selector: 'qlv-competition-result-scores',
  imports: [AvatarComponent, DvLeaderboardPositionComponent, FigurePipe],
  template: `
    <dv-leaderboard-position
      [award]="result().award"
      [position]="position()"
      [highlight]="position() === 1"
      [accent]="position() !== 1"
      [colour]="true"
    />
    @if (player(); as player) {
      <div class="picture">
        @defer (on viewport) {
          <qlv-avatar [url]="player.avatar" [width]="60" [height]="60" [border]="false" />
        } @placeholder {
          <div class="picture"></div>
        }
      </div>
    }
    <div class="track" [style.--length.%]="top() && (100 * score()) / top()">
      <div class="names">
        <bdi class="name">{{ name() }}</bdi>
        @if (side(); as side) {
          <bdi class="side">{{ side }}</bdi>
        }
      </div>
      <b>{{ score() | figure }}</b>
    </div>
  `,
  styleUrl: './competition-result-scores.component.scss',
  // High-contrast themes don't mark the player's own row.
  host: { '[class.own]': 'own() && !store.a11yTheme' },
})
export class CompetitionResultScoresComponent {
  private readonly groupFormatter = inject(GroupFormatter);
  private readonly names = inject(NameFormatterService);
  protected readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  readonly result = input.required<ScoreRow>();
  /**
   * Must agree with `result`, because the record is cast by this value without a check.
   */
  readonly type = input<'band' | 'pupil'>('band');
  /**
   * Names the field that is shown as the score. Player records have no `userAvg`, so they need
   * 'total'.
   */
  readonly display = input.required<'userAvg' | 'total'>();
  /** The best score on the leaderboard. The bar of that score fills its row. */
  readonly top = input.required<number>();
  /**
   * Counts from 1; the first position is highlighted and the others get the accent.
   */
  readonly position = input.required<number>();
  /** Shows a player's first name and initial instead of the vorlname. */
  readonly realNames = input(false);

  /**
   * Null for a side, which the members below and the template use to tell the two kinds apart.
   */
  protected readonly player = computed(() =>
    this.type() === 'pupil' ? (this.result() as CompetitionUserScore) : null,
  );
  /**
   * A missing or non-numeric value counts as 0. A score of 30 under a top of 40 gives a bar of
   * 75%; a top of 0 gives length 0 without dividing.
   */
  protected readonly score = computed(() => Number(this.result()[this.display()]) || 0);
  /**
   * Converting both ids lets "7" match 7. For a side the left part is NaN, which equals nothing,
   * so a side is never marked as the user's own, even when there is no user.
   */
  protected readonly own = computed(() => Number(this.player()?.userId) === Number(this.store.user?.id));

  /**
   * The order of the checks matters: a student sees a placeholder for an anonymised player before
   * `realNames` is looked at, so choosing real names can't reveal that player. Other users see the
   * name. An empty vorlname is shown as a dash.
   */
  protected readonly name = computed((): string => {
    const player = this.player();
    if (!player) return this.groupFormatter.getGroupDisplayName(this.result());
    if (player.anonymise && this.store.isStudent) {
      return this.translate.instant(this.own() ? 'PLAY.pupilIsHiddenMe' : 'PLAY.pupilIsHidden');
    }
    return this.realNames() ? this.names.displayName(player) : player.vorlname || '-';
  });

  /**
   * The second label of a player's row; the empty string for a side keeps the template from
   * drawing it. Teachers are put under one common label instead of a group looked up from their
   * record.
   */
  protected readonly side = computed((): string => {
    const player = this.player();
    if (!player) return '';
    return Number(player.roleId) === RoleId.Teacher
      ? this.translate.instant('competition.allTeachers')
      : this.groupFormatter.getUserScoreGroupName(player);
  });
}
