/*
 * Lets an adult edit a learner's personal data, accessibility and game options. The first panel
 * works on the record from the input; the other two wait for settings loaded from the server.
 * These two share one writable copy, settings, so that a change in one panel reaches the other
 * without a new request. Each panel's content is created when it is first opened, but the settings
 * are requested as soon as the component exists.
 */
import { Component, computed, inject, input, linkedSignal, output, resource } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { TranslatePipe } from '@ngx-translate/core';
import { UserService } from '#app/core/domain/users/user.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { UserSettings } from '#app/core/state/user-settings';
import type { MemberDraft } from '#app/family/data/member-draft';
import { StudentEditFormComponent } from '#app/family/forms/student-edit-form.component';
import { GameSettingsComponent } from '#app/game/screens/settings/game-settings.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { UserAccessibilitySettingsComponent } from './user-accessibility-settings.component';

/** Everything that an adult can change about a learner, in three panels that open. */
@Component({
  selector: 'qlv-student-edit',
  imports: [
    GameSettingsComponent,
    Loaded,
    MatExpansionModule,
    StudentEditFormComponent,
    TranslatePipe,
    UserAccessibilitySettingsComponent,
  ],
  template: `
    <mat-accordion class="stack" displayMode="flat" multi>
      <mat-expansion-panel>
        <mat-expansion-panel-header>{{ 'studentEdit.personalInfo' | translate }}</mat-expansion-panel-header>
        <ng-template matExpansionPanelContent>
          <qlv-student-edit-form [user]="user()" (update)="update.emit()" (cancel)="cancel.emit()" />
        </ng-template>
      </mat-expansion-panel>
      <mat-expansion-panel>
        <mat-expansion-panel-header>{{ 'studentEdit.accessibility' | translate }}</mat-expansion-panel-header>
        <ng-template matExpansionPanelContent>
          <qlv-loaded [small]="true">
            <ng-template [of]="stored">
              <qlv-user-accessibility-settings
                [userId]="user().id"
                [hugeFont]="!!settings().hugeFont"
                [lexieFont]="!!settings().lexieFont"
                [declutter]="!!settings().declutter"
                [colourBlind]="!!settings().colourBlind"
                (declutterChange)="note({ declutter: $event })"
                (colourBlindChange)="note({ colourBlind: $event })"
              />
            </ng-template>
          </qlv-loaded>
        </ng-template>
      </mat-expansion-panel>
      <mat-expansion-panel>
        <mat-expansion-panel-header>{{ 'studentEdit.gameOptions' | translate }}</mat-expansion-panel-header>
        <ng-template matExpansionPanelContent>
          <qlv-loaded [small]="true">
            <ng-template [of]="stored">
              <qlv-game-settings [userId]="user().id" [hideTitle]="true" [(settings)]="settings" />
            </ng-template>
          </qlv-loaded>
        </ng-template>
      </mat-expansion-panel>
    </mat-accordion>
  `,
  styles: `
    mat-accordion {
      gap: var(--space-2);
    }
    mat-accordion mat-expansion-panel.mat-expansion-panel {
      --mat-expansion-container-elevation-shadow: none;

      border: 1px solid var(--line);
      border-radius: var(--radius-md);
    }
    mat-expansion-panel mat-expansion-panel-header.mat-expansion-panel-header {
      background: var(--surface-soft);
      font-weight: 600;
    }
    qlv-loaded,
    qlv-student-edit-form {
      display: block;
      padding-block-start: var(--space-3);
    }
    @media (width < 600px) {
      qlv-loaded,
      qlv-student-edit-form {
        margin-inline: calc(-1 * var(--space-3));
      }
    }
  `,
})
export class StudentEditComponent {
  private readonly users = inject(UserService);

  /**
   * The default has no id, as for a learner who hasn't been stored yet. The settings are then
   * empty and nothing is requested.
   */
  readonly user = input<MemberDraft>({ settings: {} });

  /**
   * Passed on from the form with the personal data only. Changes in the other two panels don't
   * raise it, so a host can't rely on it to hear of those.
   */
  readonly update = output<void>();
  // eslint-disable-next-line @angular-eslint/no-output-native -- nothing in the editor raises the browser's own
  readonly cancel = output<void>();

  /** The learner's settings. They are loaded here, since the list may not have the latest changes. */
  protected readonly stored = resource({
    // Only another id loads anew: a reloaded list brings a new record of the same learner.
    params: computed(() => this.user().id ?? null),
    // A missing id arrives as null, not undefined: with undefined the resource would stay idle and
    // the two panels would never get a value. With null the loader runs and gives an empty object,
    // as it also does for a learner without settings.
    loader: async ({ params: id }): Promise<Partial<UserSettings>> =>
      (id ? (await answerOf(this.users.getUserDetail$(id))).settings : null) ?? {},
  });
  /**
   * Starts from what was loaded and is then changed by note and by the two-way binding of the game
   * options. When another learner is loaded, those changes are replaced by the new learner's
   * settings. An empty object stands in while there is no value, so the template can read fields
   * from it.
   */
  protected readonly settings = linkedSignal(() => (this.stored.hasValue() ? this.stored.value() : {}));

  /** Remembers a setting that was changed here, because the game options depend on it. */
  protected note(change: Partial<UserSettings>): void {
    // A new object is needed for the signal to notice the change. If hugeFont is on and declutter
    // is switched on, the result has both, as only the given fields are replaced. Nothing is sent
    // to the server from here.
    this.settings.update((settings) => ({ ...settings, ...change }));
  }
}
