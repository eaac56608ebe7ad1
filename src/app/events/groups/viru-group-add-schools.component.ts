/*
 * Collects schools in the picker and sends them as invitations to an existing group. `invite`
 * sends the ids, waits until the parent's `refresh` has shown the group, and only then takes the
 * sent schools out of the picker. If sending or refreshing fails, they stay there for another try.
 */
import { Component, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ViruGroup } from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { injectActor } from './actor';
import { groupsOf, hasSchools } from './groups-of';
import { type ChosenSchool, SchoolPickerComponent } from './school-picker.component';

/** Invites further schools to a group. */
@Component({
  selector: 'qlv-viru-group-add-schools',
  imports: [DvButtonComponent, SchoolPickerComponent, TranslatePipe],
  template: `
    <qlv-school-picker [members]="group().orgs" [(schools)]="schoolsToAdd" />
    @if (schoolsToAdd().length) {
      <div>
        <dv-button [text]="'viruGroups.invite' | translate" [loading]="invite.busy()" (onClick)="invite()" />
        <p class="text-dim">{{ 'viruGroups.inviteNote' | translate }}</p>
      </div>
    }
  `,
  host: { class: 'stack' },
})
export class ViruGroupAddSchoolsComponent {
  private readonly actor = injectActor();
  private readonly api = inject(Viru2Api);

  readonly group = input.required<ViruGroup>();
  /** Shows the group as it was changed. The chosen schools stay until then. */
  readonly refresh = input.required<() => Promise<void>>();

  protected readonly schoolsToAdd = signal<readonly ChosenSchool[]>([]);
  protected readonly invite = action(async () => {
    // The ids are read before the first wait because the picker can still change during the
    // request.
    const orgIds = this.schoolsToAdd().map(({ id }) => id);
    const { id } = this.group();
    // The second function loads the groups and looks for this one with the ids just sent, so that
    // a change can be recognised although its answer got lost.
    await despiteLostAnswer<unknown>(
      () => this.api.groupEdit(this.actor.userId, this.actor.orgId, { id, name: null, orgIds }),
      async () => (await groupsOf(this.api, this.actor)).find((group) => group.id === id && hasSchools(group, orgIds)),
    );
    await this.refresh()();
    // Only what was sent is taken out. If 4 and 9 were sent and 12 was chosen in the meantime, 12
    // stays.
    this.schoolsToAdd.update((schools) => schools.filter(({ id }) => !orgIds.includes(id)));
  });
}
