import { inject, Service } from '@angular/core';
import { OrgService } from '#app/core/domain/org.service';
import type { ManagerRecord } from './org-records';
import { answerOf } from '#app/core/net/clients/answer-of';
import { DvApi } from '#app/core/net/clients/dv.api';
import type { Effect } from '#app/core/net/clients/effect';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { WordedCallsService } from '#app/core/net/endpoints/worded-calls.service';
import { AppStore } from '#app/core/state/app.store';
import type { ProductId, RoleId } from '#app/core/state/codes';

/** A member of the staff, as forms send it. Who is still to be invited has no id. */
interface TeacherForm {
  id?: number;
  email: string;
  salutation?: string;
  first_name?: string;
  last_name?: string;
}

/** A member of the staff, with the names of all their roles. */
export type Teacher = ManagerRecord & { roles: Record<string, true> };

/** The staff of a school. Every call rejects when it fails. */
@Service()
export class TeacherApi {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);
  private readonly dvApi = inject(DvApi);
  private readonly qlvoApi = inject(QlvoApi);
  private readonly worded = inject(WordedCallsService);
  private readonly orgService = inject(OrgService);

  /** Loads a school's staff, with one record for each person, in the service's order. */
  async listFromOrg(orgId: number): Promise<Teacher[]> {
    const rows = await this.dvApi.call<ManagerRecord[]>('read', 'GET', `org/${orgId}/teachers`, {
      legacy: { namespace: 'Teacher', func: 'listFromOrg', payload: { orgId } },
    });
    return this.orgService.addManagerRoles(rows).filter((teacher) => teacher !== null);
  }

  // No screen asks for what follows yet

  invite(user: TeacherForm, orgId: number): Promise<ManagerRecord> {
    return this.legacy('once', 'invite', { user, orgId, merrowin: this.store.isMerrowin });
  }

  edit(user: TeacherForm, orgId: number): Promise<ManagerRecord> {
    return this.legacy('set', 'edit', { user, orgId });
  }

  private legacy<T = void>(effect: Effect, func: string, payload: object): Promise<T> {
    return this.qlvoApi.call(effect, 'Teacher', func, payload);
  }

  /**
   * Invites several people and tells the user how that went.
   * @param source where the list came from, for the service's records
   */
  bulkInvite(users: readonly TeacherForm[], orgId: number, source: string): Promise<ManagerRecord[]> {
    return answerOf(
      this.worded.post('once', { users, orgId, merrowin: this.store.isMerrowin, source }, 'Teacher', 'bulkInvite', {
        success: 'serviceMessage.bulkInvite',
        title: 'serviceMessage.bulkInviteError',
        error: 'serviceMessage.bulkInviteErrorMessage',
      }),
    );
  }

  /** Sends invitations again. The signed-in user is left out. */
  reinvite(userIds: readonly number[], orgId: number): Promise<void> {
    return this.legacy('once', 'reinvite', {
      userIds: this.withoutMe(userIds),
      orgId,
      merrowin: this.store.isMerrowin,
    });
  }

  /** Takes people out of the school's staff. The signed-in user is left out. */
  uninvite(userIds: readonly number[], orgId: number): Promise<void> {
    const body = { userIds: this.withoutMe(userIds), orgId };
    return this.dvApi.call('remove', 'POST', `school/${this.store.org?.id}/teacher/uninvite`, {
      body,
      legacy: { namespace: 'Teacher', func: 'uninvite', payload: body },
    });
  }

  setRole(userId: number, orgId: number, roleId: RoleId): Promise<void> {
    return this.legacy('set', 'setRole', { userId, orgId, roleId });
  }

  /** Lets teachers know of a product. If the service refuses, the user reads its reason. */
  informAboutService(orgId: number, teacherIds: readonly number[], serviceId: ProductId): Promise<void> {
    return this.nest.post('once', `org/${orgId}/informAboutService`, { teacherIds, serviceId });
  }

  private withoutMe(userIds: readonly number[]): number[] {
    return userIds.filter((id) => Number(id) !== Number(this.store.user?.id));
  }
}
