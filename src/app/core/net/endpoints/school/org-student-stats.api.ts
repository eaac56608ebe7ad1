import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { AppStore } from '#app/core/state/app.store';

/** A member of the organisation with headline figures; "x" stands for a speed that there is not yet. */
export interface StudentStatsRow {
  id: number;
  name: string;
  vorlname: string;
  /** Seconds for a question: over the first ten Studio games, and over the last ten. */
  studio_baseline: number | 'x';
  average_time: number | 'x';
  total_coins: number;
  maths: string;
  pastoral: string;
  /** "Year 4" */
  user_yeargroup: string;
  is_teacher: boolean;
  [further: string]: unknown;
}

export interface OrgStudentStats {
  users: StudentStatsRow[];
  /** "no" hides speeds, statuses and coins. */
  showChart: string;
  nameFormat: string;
  /** Of the signed-in user. */
  userYeargroup: string;
}

const hiddenNames = ['Anonymous', 'Pupil is Hidden', '(Me) Pupil is Hidden'];

@Service()
export class OrgStudentStatsApi {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);
  private readonly translate = inject(TranslateService);

  async studentStats(orgId: number): Promise<OrgStudentStats> {
    const stats = await this.nest.get<OrgStudentStats>(`stats/${orgId}/studentStats`);
    const users = stats.users.map((row) => ({
      ...row,
      studio_baseline: (row.studio_baseline as unknown) === '-' ? ('x' as const) : Number(row.studio_baseline),
      average_time: Number(row.average_time) || ('x' as const),
      vorlname: hiddenNames.includes(row.vorlname) ? this.hiddenName(row.id) : row.vorlname,
    }));
    return { ...stats, users };
  }

  private hiddenName(userId: number): string {
    const own = Number(userId) === this.store.user?.id;
    return this.translate.instant(own ? 'PLAY.pupilIsHiddenMe' : 'PLAY.pupilIsHidden');
  }
}
