import { inject, Service } from '@angular/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { DvApi } from '#app/core/net/clients/dv.api';
import type { PermissionId } from '#app/core/state/permission-id';

/** Which menus a group of staff sees. */
export interface PermissionProfile {
  id?: number;
  name?: string;
  [further: string]: unknown;
}

/** Permission profiles of staff. A failed read gives nothing; a failed write rejects. */
@Service()
export class ProfileApi {
  private readonly dvApi = inject(DvApi);
  private readonly appInfo = inject(AppInfoService);

  getProfileList(): Promise<PermissionProfile[] | null> {
    return this.dvApi.get('profile');
  }

  getAssignmentsForProfile(id: number): Promise<unknown> {
    return this.dvApi.get(`profile/assignments/${id}`);
  }

  getById(id: number): Promise<PermissionProfile | null> {
    return this.dvApi.get(`profile/${id}`);
  }

  /** The signed-in staff member's permissions. */
  getUserProfile(): Promise<{ data: PermissionId[] } | null> {
    return this.dvApi.get('profile/my', { p: this.appInfo.config.id });
  }

  edit(profile: PermissionProfile): Promise<unknown> {
    return this.dvApi.call('POST', 'profile/edit', { body: profile });
  }

  delete(id: number): Promise<void> {
    return this.dvApi.call('DELETE', `profile/delete/${id}`);
  }

  deleteAssignment(id: number): Promise<void> {
    return this.dvApi.call('DELETE', `profile/assignment/delete/${id}`);
  }
}
