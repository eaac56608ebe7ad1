import { inject, Service } from '@angular/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { DvApi } from '#app/core/net/clients/dv.api';
import type { PermissionId } from '#app/core/state/permission-id';
import type { MenuProfile, ProfileAssignment } from './profile-records';

/** Permission profiles of staff. A call that fails rejects, except `getById`, which gives null. */
@Service()
export class ProfileApi {
  private readonly dvApi = inject(DvApi);
  private readonly appInfo = inject(AppInfoService);

  getProfileList(): Promise<MenuProfile[]> {
    return this.dvApi.call('read', 'GET', 'profile');
  }

  getAssignmentsForProfile(id: number): Promise<ProfileAssignment[]> {
    return this.dvApi.call('read', 'GET', `profile/assignments/${id}`);
  }

  /** Loads the signed-in staff member's permissions; without a profile, everything is permitted. */
  getUserProfile(): Promise<{ data: PermissionId[] } | null> {
    return this.dvApi.call('read', 'GET', 'profile/my', { query: { p: this.appInfo.config.id } });
  }

  edit(profile: MenuProfile): Promise<MenuProfile> {
    return this.dvApi.call(profile.id ? 'set' : 'once', 'POST', 'profile/edit', { body: profile });
  }

  delete(id: number): Promise<void> {
    return this.dvApi.call('remove', 'DELETE', `profile/delete/${id}`);
  }

  deleteAssignment(id: number): Promise<void> {
    return this.dvApi.call('remove', 'DELETE', `profile/assignment/delete/${id}`);
  }

  // No screen asks for what follows yet

  getById(id: number): Promise<MenuProfile | null> {
    return this.dvApi.get(`profile/${id}`);
  }
}
