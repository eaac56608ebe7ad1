/*
 * Sends a POST that names a school by its id in the path: the id passed in, or that of the school
 * in the store.
 */
import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { AppStore } from '#app/core/state/app.store';

/** Asks the service to turn a school's old band battles into battles. */
@Service()
export class MigrationApi {
  private readonly nest = inject(NestService);
  private readonly store = inject(AppStore);

  migrateOrganisationBandBattles(): Promise<unknown> {
    // Needs `org` in the store: without it this throws at once.
    return this.migrateOrganisationBandBattlesForOrg(this.store.org!.id);
  }

  migrateOrganisationBandBattlesForOrg(orgId: number): Promise<unknown> {
    return this.nest.post('once', `migration/band-battles/migrate-organisation/${orgId}`, {});
  }
}
