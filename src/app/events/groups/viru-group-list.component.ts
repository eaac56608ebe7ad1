/*
 * Loads the actor's groups and keeps the state around them: the ids of the group that is open, the
 * one being renamed and the one that a school is leaving. Answering an invitation and removing a
 * school each send a request and then call `refreshGroups`, which is public so that the dialog for
 * a new group can use it as well. `leaveOut` instead changes the loaded list directly, without a
 * request.
 */
import { Component, inject, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { plainText } from '#app/auth/org-search/plain-text';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import type { ViruGroup, ViruGroupOrg } from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { FoldPanelComponent } from '#app/events/panels/fold-panel.component';
import { ownerName } from '#app/events/panels/viru-setup-by.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { showChange } from '#app/kit/state/reload-after-change';
import { injectActor } from './actor';
import { groupsOf } from './groups-of';
import { ViruGroupAddSchoolsComponent } from './viru-group-add-schools.component';
import { ViruGroupEditFormComponent } from './viru-group-edit-form.component';
import { hasCoordinates, ViruGroupMapComponent } from './viru-group-map.component';

/**
 * The failure can have any shape, so each step down to `error` may be missing. `{ data: { error:
 * 'notInvited' } }` gives true; null or a plain Error gives false.
 */
const isTakenBack = (failure: unknown) =>
  (failure as { data?: { error?: unknown } } | null)?.data?.error === 'notInvited';

/** The groups that the school or trust has made or was invited to. */
@Component({
  selector: 'qlv-viru-group-list',
  imports: [
    DvIconButtonComponent,
    FoldPanelComponent,
    Loaded,
    LoadingComponent,
    MatButton,
    MatTooltip,
    ReasonDirective,
    TranslatePipe,
    ViruGroupAddSchoolsComponent,
    ViruGroupEditFormComponent,
    ViruGroupMapComponent,
  ],
  templateUrl: './viru-group-list.component.html',
  styleUrls: ['./school-list.scss', './viru-group-list.component.scss'],
})
export class ViruGroupListComponent {
  protected readonly actor = injectActor();
  private readonly api = inject(Viru2Api);
  private readonly confirmation = inject(ConfirmationService);

  /**
   * A template reaches only members of its class, so these imported functions are held as fields.
   */
  protected readonly hasCoordinates = hasCoordinates;
  protected readonly ownerName = ownerName;
  protected readonly plainText = plainText;

  /**
   * The loader depends on no signals, so it doesn't run again by itself when something changes.
   * Whoever changes a group has to call `refreshGroups`.
   */
  protected readonly groups = resource({ loader: () => groupsOf(this.api, this.actor) });
  /** The id of the open group. */
  protected readonly opened = signal<number | null>(null);
  /** The id of the group that is being renamed. */
  protected readonly renamed = signal<number | null>(null);
  /** The id of the group that a school is leaving. */
  protected readonly changing = signal<number | null>(null);

  protected readonly answer = action(
    async ({ id }: ViruGroup, accepted: boolean) => {
      // The chosen method is called detached from `api`, so both must work without `this`.
      const send = accepted ? this.api.groupAcceptInvitation : this.api.groupDeclineInvitation;
      // The list is loaded anew after a failure too, because an invitation that was taken back
      // should not stay on the screen. `finally` waits for that and then passes the first failure
      // on to `failureKey`, unless the refresh fails itself.
      await send(id, this.actor.orgId, this.actor.userId).finally(() => this.refreshGroups());
    },
    { failureKey: (failure) => (isTakenBack(failure) ? 'viruGroups.takenBack' : null) },
  );
  private readonly remove = action(async (groupId: number, orgId: number) => {
    // Marks the group before the request starts. The mark stays until the list is refreshed, and a
    // failure clears it as well.
    this.changing.set(groupId);
    // Unlike in `answer`, the list is refreshed only if the request succeeded.
    await this.api
      .groupRemoveOrg(groupId, orgId)
      .then(() => this.refreshGroups())
      .finally(() => this.changing.set(null));
  });

  /** Shows the groups as they were changed. */
  readonly refreshGroups = (): Promise<void> => showChange(this.groups, () => groupsOf(this.api, this.actor));

  /**
   * Lets a deleted group disappear at once, before the groups are loaded anew. The value is
   * undefined until the first list has come, hence the `?.`.
   */
  protected leaveOut(deleted: ViruGroup): void {
    this.groups.update((groups) => groups?.filter(({ id }) => id !== deleted.id));
  }

  /** @param school the one to remove; without it, the teacher's own school leaves the group */
  protected async askToRemove(group: ViruGroup, school?: ViruGroupOrg): Promise<void> {
    const sure = await this.confirmation.ask({
      title: { key: 'viruGroups.removeTitle' },
      message: school
        ? { key: 'viruGroups.removeMessage', params: { name: plainText(school.name) } }
        : { key: 'viruGroups.leaveMessage' },
      action: { key: 'COMMON.remove' },
    });
    // Nothing is sent without a yes. With no school given, an actor whose `orgId` is 2 removes
    // organisation 2, its own.
    if (sure) await this.remove(group.id, school?.id ?? this.actor.orgId);
  }
}
