import { Component, computed, inject, resource, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BandService } from '#app/core/domain/band.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { isRefusal } from '#app/core/net/clients/server-text';
import { AuthApi } from '#app/core/net/endpoints/account/auth.api';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import type { LegacyLoginReply } from '#app/core/session/account/session-records';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { MessageService } from '#app/kit/dialogs/message.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { routePaths } from '#app/shell/routes/route-paths';

const CODE_LENGTH = 5;

/**
 * The page on which pupils move their account to another school, a family or a tutor. They need a code that an adult
 * there gives them.
 */
@Component({
  selector: 'qlv-transfer',
  imports: [
    ButtonSpinnerComponent,
    DvIconComponent,
    FormsModule,
    Loaded,
    MatButton,
    MatInputModule,
    MobileToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './transfer.component.html',
  styleUrl: './transfer.component.scss',
})
export class TransferComponent {
  protected readonly store = inject(AppStore);
  private readonly auth = inject(AuthService);
  private readonly authApi = inject(AuthApi);
  private readonly orgApi = inject(OrgApi);
  private readonly bands = inject(BandService);
  private readonly message = inject(MessageService);
  private readonly router = inject(Router);

  protected readonly code = signal('');
  protected readonly codeValid = computed(() => this.code().length === CODE_LENGTH);
  protected readonly invalidCode = signal(false);
  /** Whether the pupil's school lets its pupils leave in this way. */
  protected readonly setting = resource({
    loader: async () =>
      this.store.isFamily || this.store.isTutor
        ? { disabled: false }
        : this.orgApi.getTeleportationSetting(Number(this.store.org?.id)),
  });

  protected readonly transfer = action(async () => {
    if (!this.codeValid()) return;
    const pupilId = this.store.user?.id;
    const reply = await answerOf(this.bands.teleport(this.code())).catch((failure: unknown) => {
      if (!isRefusal(failure)) throw failure;
      return null;
    });
    this.invalidCode.set(!reply);
    if (!reply) return;
    if (reply.newName) await this.tellNewName(reply.newName);

    // If the pupil can't be signed in there, the move has still worked. They then sign in by themselves.
    const login = reply.logout || !reply.orgId ? null : await this.switchOrg(reply.orgId);
    // If the pupil has signed out meanwhile, they must not be signed in again.
    if (!this.store.isStillHere(pupilId)) return;
    const title = { key: 'userPage.teleportAlert.title' };
    if (login) {
      await this.enter(login);
      this.message.alert({ title, message: { key: 'userPage.teleportAlert.message' } });
    } else {
      this.message.alert({ title, message: { key: 'userPage.teleportAlert.loggedOutMessage' } });
      await this.auth.logout(74, 'teleport_logout');
    }
  });

  constructor() {
    this.store.fullHeight = false;
  }

  /** Takes the code without the blanks that come along when it is pasted. A limit of the field's own would count them. */
  protected typed(field: HTMLInputElement): void {
    const code = field.value.replace(/\s/g, '').slice(0, CODE_LENGTH);
    if (field.value !== code) field.value = code;
    this.code.set(code);
    this.invalidCode.set(false);
  }

  /** Leaves the page. On a family's device the next member is chosen then; anybody else is signed out. */
  protected async leave(): Promise<void> {
    const { isFamily } = this.store;
    await (isFamily ? this.auth.logout(100, 'switch_family') : this.auth.logout(20));
    if (isFamily) await this.router.navigateByUrl(`/${routePaths.family.root}`);
  }

  private async tellNewName(newName: string): Promise<void> {
    const alert = this.message.alert({
      title: { key: 'userPage.teleportAlert.usernameChanged' },
      message: { key: 'userPage.teleportAlert.usernameChangedMessage', params: { newName } },
    });
    if (alert) await firstValueFrom(alert.afterClosed(), { defaultValue: '' });
  }

  private async switchOrg(orgId: number): Promise<LegacyLoginReply | null> {
    const login = (await answerOf(this.authApi.switchOrg(orgId)).catch(() => null))?.login;
    return login?.user ? login : null;
  }

  private async enter(login: LegacyLoginReply): Promise<void> {
    const { languageSettings } = this.store;
    this.store.reset();
    this.store.switchOrgReset();
    // The pupil is the same: their language goes on, as does the display that they have signed in with.
    this.store.languageSettings = languageSettings;
    await this.auth.userLoggedIn(login, routePaths.play.root);
    // The copy of the last sign-in on this device is that of the old school, so it is loaded anew.
    await firstValueFrom(this.auth.checkCurrentUser(routePaths.play.root, true));
  }
}
