import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { NameDisplayService } from '#app/core/domain/names/name-display.service';
import { NameFormatterService } from '#app/core/domain/names/name-formatter.service';
import type { CompetitionGroup, CompetitionUserScore } from '#app/core/net/endpoints/competition/competition-records';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { RoleId } from '#app/core/state/codes';

/** Names the sides and the players of a battle. */
@Service()
export class GroupFormatter {
  private readonly translate = inject(TranslateService);
  private readonly nameDisplay = inject(NameDisplayService);
  private readonly names = inject(NameFormatterService);

  getGroupDisplayName(group: CompetitionGroup): string {
    const { bandId, yeargroup, roleId, gender, customGroupId, customGroupName, name } = group;
    const withGender = (side: string) => (gender ? `${side} (${this.getGender(group)})` : side);
    if (bandId) return withGender(name ?? '');
    if (yeargroup) return withGender(yeargroup);
    if (Number(roleId) === RoleId.Teacher) return this.translate.instant('competition.allTeachers');
    if (Number(roleId) === RoleId.Student || (gender && !roleId)) {
      return withGender(this.translate.instant(gender ? 'competition.all' : 'competition.allStudents'));
    }
    return customGroupId ? customGroupName || name || '' : this.translate.instant('competition.unknownGroup');
  }

  /**
   * Names the side that a player scores for. The row's `name` is never read, since it may be the player's own. The row
   * also has the player's year and role, which don't name the side in a battle between custom groups.
   */
  getUserScoreGroupName(row: CompetitionUserScore): string {
    if (!row.bandId && row.customGroupId && row.customGroupName) return row.customGroupName;
    return this.getGroupDisplayName({ ...row, name: row.groupName });
  }

  /** Names a player in the way in which the school lets its pupils see each other. */
  getPlayerName({ anonymise, vorlname, firstName = '', lastName }: CompetitionUserScore): string {
    if (anonymise) return this.translate.instant('competition.pupilIsHidden');
    const format = this.nameDisplay.current();
    if (format === NameDisplayFormat.Vorl) return vorlname ?? '';
    const last = format === NameDisplayFormat.Initial ? this.names.initialiseLastName(lastName) : lastName;
    return [firstName, last].filter(Boolean).join(' ');
  }

  getGender({ gender }: Pick<CompetitionGroup, 'gender'>): string {
    return this.translate.instant(gender === 'm' ? 'competition.boys' : 'competition.girls');
  }
}
