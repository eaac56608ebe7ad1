import { Component, inject, input, linkedSignal, output, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import type { ViruGroup } from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { action } from '#app/kit/state/action';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { injectActor } from './actor';

/** Renames a group within its line of the list, or deletes it. */
@Component({
  selector: 'qlv-viru-group-edit-form',
  imports: [AutofocusDirective, DvIconButtonComponent, MatButton, MatInputModule, TranslatePipe],
  template: `
    <form class="cluster" (submit)="$event.preventDefault(); save()">
      @if (showEdit()) {
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>{{ 'viruGroups.name' | translate }}</mat-label>
          <input
            #field
            matInput
            required
            autocomplete="off"
            [qlvAutofocus]="true"
            [readonly]="save.busy()"
            [value]="name()"
            (input)="name.set(field.value)"
            (keydown.escape)="cancelled.emit()"
          />
        </mat-form-field>
      }
      @if (showSubmit()) {
        <button matButton="filled" [disabled]="!name().trim() || save.busy()">{{ 'COMMON.save' | translate }}</button>
        <button matButton type="button" (click)="cancelled.emit()">{{ 'COMMON.cancel' | translate }}</button>
      }
      @if (showDelete()) {
        <dv-icon-button
          fontIcon="delete"
          [ariaLabel]="'viruGroups.delete' | translate: { name: group().name }"
          [disabled]="remove.busy()"
          (onClick)="askToDelete()"
        />
      }
    </form>
  `,
})
export class ViruGroupEditFormComponent {
  private readonly actor = injectActor();
  private readonly api = inject(Viru2Api);
  private readonly confirmation = inject(ConfirmationService);

  readonly group = input.required<ViruGroup>();
  /** Shows the buttons that save and cancel. The list sets this together with `showEdit`, which shows the field. */
  readonly showSubmit = input(false);
  readonly showEdit = input(false);
  readonly showDelete = input(false);
  /** Shows the groups as they were changed. The form waits for it. */
  readonly refresh = input.required<() => Promise<void>>();
  /** Tells that the new name is saved and shown. */
  readonly submitted = output<true>();
  /** Tells that the service has deleted the group; the list isn't loaded anew yet. */
  readonly deleted = output<void>();
  readonly cancelled = output<void>();

  /** A list that is loaded anew doesn't replace what is being typed. */
  protected readonly name = linkedSignal(() => untracked(this.group).name);
  protected readonly save = action(async () => {
    const change = { id: this.group().id, name: this.name().trim(), orgIds: [] };
    await this.api.groupEdit(this.actor.userId, this.actor.orgId, change);
    await this.refresh()();
    this.submitted.emit(true);
  });
  protected readonly remove = action(async () => {
    await this.api
      .groupDelete(this.group().id, this.actor.orgId)
      .then(() => this.deleted.emit())
      // Nobody waits for the list to hear that this failed.
      .finally(() => void this.refresh()());
  });

  protected async askToDelete(): Promise<void> {
    const sure = await this.confirmation.ask({
      title: { key: 'viruGroups.deleteTitle' },
      message: { key: 'viruGroups.deleteMessage', params: { name: this.group().name } },
      action: { key: 'COMMON.delete' },
    });
    if (sure) await this.remove();
  }
}
