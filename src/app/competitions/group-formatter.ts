import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { CompetitionGroup, CompetitionUserScore } from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';

/** Names the sides of a battle. */
@Service()
export class GroupFormatter {
  private readonly translate = inject(TranslateService);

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

  /** The side that a player scores for. The row's own `name` may be the player's, and is never read. */
  getUserScoreGroupName(row: CompetitionUserScore): string {
    return this.getGroupDisplayName({ ...row, name: row.groupName });
  }

  getGender({ gender }: Pick<CompetitionGroup, 'gender'>): string {
    return this.translate.instant(gender === 'm' ? 'competition.boys' : 'competition.girls');
  }
}
