import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { type DayStat, type DayStatReply, dayStats } from '#app/core/domain/play/day-stat';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { AppStore } from '#app/core/state/app.store';

/** A member of the organisation with the most important figures. "x" stands for a speed that isn't known yet. */
export interface StudentStatsRow {
  id: number;
  name: string;
  vorlname: string;
  /** Seconds for a question in the first ten Studio games; the next field is for the last ten. */
  studio_baseline: number | 'x';
  average_time: number | 'x';
  total_coins: number;
  maths: string;
  pastoral: string;
  /** Name of the year group, such as "Year 4". */
  user_yeargroup: string;
  is_teacher: boolean;
}

export interface OrgStudentStats {
  users: StudentStatsRow[];
  /** "no" hides speeds, statuses and coins. */
  showChart: string;
  nameFormat: string;
  /** The year group of the signed-in user. */
  userYeargroup: string;
}

/** Statistics of a whole school, family or tutor's group. Every call rejects when it fails. */
@Service()
export class OrgStatsApi {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);
  private readonly translate = inject(TranslateService);
  private readonly qlvoApi = inject(QlvoApi);

  async studentStats(orgId: number): Promise<OrgStudentStats> {
    const stats = await this.nest.get<OrgStudentStats>(`stats/${orgId}/studentStats`);
    const users = stats.users.map((row) => ({
      ...row,
      studio_baseline: (row.studio_baseline as unknown) === '-' ? ('x' as const) : Number(row.studio_baseline),
      average_time: Number(row.average_time) || ('x' as const),
      vorlname: this.isHidden(row.vorlname) ? this.hiddenName(row.id) : row.vorlname,
    }));
    return { ...stats, users };
  }

  private isHidden(vorlname: string): boolean {
    return vorlname === 'Anonymous' || this.store.isHiddenName(vorlname);
  }

  /** What the user reads in place of a name that the service has hidden. */
  private hiddenName(userId: number): string {
    const own = Number(userId) === Number(this.store.user?.id);
    return this.translate.instant(own ? 'PLAY.pupilIsHiddenMe' : 'PLAY.pupilIsHidden');
  }

  // No screen asks for what follows yet

  /**
   * Loads the figures of each day, with how many pupils played.
   * @param startTS first second of the period; it and `endTS` are unix seconds
   */
  async historyGraphData(orgId: number, startTS: number, endTS: number): Promise<DayStat[]> {
    const reply = await this.qlvoApi.call<DayStatReply>('read', 'OrgStats', 'historyGraphData', {
      orgId,
      startTS,
      endTS,
    });
    return dayStats(reply, true);
  }

  /** The figures of one class or year group over a period. */
  bandPeriodStats(
    orgId: number,
    start: number | string,
    end: number | string,
    bandId?: number | null,
    gender?: string | null,
    yeargroup?: string | null,
  ): Promise<unknown> {
    return this.qlvoApi.call('read', 'OrgStats', 'bandPeriodStats', { orgId, start, end, gender, bandId, yeargroup });
  }

  getNearbySchools<T = unknown>(
    orgId: number,
    filterByParent?: boolean | number | null,
    filterByOrgType?: boolean | number | null,
    miles?: number,
    limit?: number,
  ): Promise<T> {
    return this.nest.get(`stats/${orgId}/nearbySchools`, { filterByParent, filterByOrgType, miles, limit });
  }
}
