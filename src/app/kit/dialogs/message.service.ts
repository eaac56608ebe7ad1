import { inject, Service } from '@angular/core';
import { type MatDialogRef } from '@angular/material/dialog';
import { MatSnackBar, type MatSnackBarRef, type TextOnlySnackBar } from '@angular/material/snack-bar';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { asMarkup, asText, type Wording } from '#app/core/display/wording';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { NestService } from '#app/core/net/clients/nest.service';
import { AppStore } from '#app/core/state/app.store';
import { isPlayAddress } from '#app/core/state/page-address';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { MessageApi, type StudentMessage } from './message.api';
import { AlertComponent } from './messages/alert.component';
import { ConfirmEmailComponent } from './messages/confirm-email.component';
import { ConfirmComponent } from './messages/confirm.component';
import { DialogDescriptionComponent } from './messages/dialog-description.component';
import { InfoDialogComponent } from './messages/info-dialog.component';
import type {
  AlertDialogData,
  ConfirmDialogData,
  ConfirmEmailsData,
  DescriptionDialogData,
  InfoDialogData,
  NotificationData,
} from './messages/message-data';
import { NotificationComponent } from './messages/notification.component';
import { StudentMessageModalComponent } from './student-message-modal.component';

/** A dialog's data whose texts may also be given as `{ key, params }`. */
type Worded<Data> = Omit<Data, keyof Texts> & Texts;
type Texts = Partial<Record<'title' | 'message' | 'action', Wording>>;

/** Talks to the user outside a template: alerts, questions, short notes at the page's edge. */
@Service()
export class MessageService {
  private readonly dialog = inject(DialogService);
  private readonly snackBar = inject(MatSnackBar);
  private readonly store = inject(AppStore);
  private readonly messageApi = inject(MessageApi);
  private readonly nest = inject(NestService);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);

  /**
   * Opens an alert, unless an alert or an info dialog is open: then it returns nothing, and the caller goes on as if
   * the alert had been closed.
   */
  alert(texts: Worded<AlertDialogData>): MatDialogRef<AlertComponent, ''> | undefined {
    const data = this.inWords(texts);
    const id = this.freeErrorId();
    return id ? this.dialog.open(AlertComponent, { data, id, autoFocus: '.actions button' }) : undefined;
  }

  /** Opens an info dialog by the same rule as `alert`. */
  info(data: InfoDialogData): MatDialogRef<InfoDialogComponent, ''> | undefined {
    const id = this.freeErrorId();
    return id ? this.dialog.open(InfoDialogComponent, { data, id }) : undefined;
  }

  /**
   * The dialog closes with true for the confirming button; anything else means "no". Screens use
   * `ConfirmationService.ask`.
   */
  confirm(question: Worded<ConfirmDialogData>): MatDialogRef<ConfirmComponent, boolean | ''> {
    const data = this.inWords(question);
    return this.dialog.open(ConfirmComponent, { data, panelClass: data.panelClass, autoFocus: '.actions button' });
  }

  confirmEmails(data: ConfirmEmailsData): MatDialogRef<ConfirmEmailComponent, boolean | ''> {
    return this.dialog.open(ConfirmEmailComponent, { data });
  }

  notification(texts: Worded<NotificationData>): MatDialogRef<NotificationComponent, ''> {
    const data = this.inWords(texts);
    data.hasBackDrop ??= false;
    return this.dialog.open(NotificationComponent, {
      data,
      hasBackdrop: data.hasBackDrop,
      panelClass: data.panelClass ?? ['dialog-padding-0'],
      disableClose: data.disableClose,
    });
  }

  /** A notification with a warning sign, unless it brings another. It never has a backdrop. */
  warn(texts: Worded<NotificationData>): MatDialogRef<NotificationComponent, ''> {
    const data = this.inWords(texts);
    data.titleIcon ||= 'warning';
    return this.dialog.open(NotificationComponent, { data, hasBackdrop: false, panelClass: 'dialog-padding-0' });
  }

  success(text: Wording, action = ''): MatSnackBarRef<TextOnlySnackBar> {
    return this.snackBar.open(asText(this.translate, text), action, {
      duration: this.store.isMobileBuild ? 500 : 4000,
      panelClass: this.snackClasses('snack-success'),
    });
  }

  /**
   * Says that there is no connection.
   * @param _caller isn't read: the notice is the same for every page
   */
  offlineMessage(_caller?: object): MatDialogRef<NotificationComponent, ''> {
    return this.notification({
      title: this.translate.instant('offlineIndicator.notConnected'),
      message: this.translate.instant('offlineIndicator.needsConnection'),
    });
  }

  /**
   * Only the showcase uses it yet.
   * @param duration milliseconds in which the deletion can still be taken back
   */
  deleteWithUndo(text: Wording, undo: () => void, duration = 60_000): MatSnackBarRef<TextOnlySnackBar> {
    const snackBar = this.snackBar.open(asText(this.translate, text), this.translate.instant('COMMON.undo'), {
      duration,
      panelClass: this.snackClasses('snack-delete'),
      politeness: 'assertive',
    });
    snackBar.onAction().subscribe(undo);
    return snackBar;
  }

  /** Closes all dialogs but alerts and info dialogs. */
  closeDialogs(): void {
    for (const dialog of [...this.dialog.openDialogs]) if (!dialog.id.startsWith('error-dialog')) dialog.close();
  }

  /** Shows the first waiting message to a pupil who has just signed in. The others wait for later sign-ins. */
  async checkAndShowPendingMessages(): Promise<void> {
    if (!this.store.isStudent) return;
    const pupilId = this.store.user?.id;
    try {
      const mtc = await this.nest.get<{ mtcMode: boolean; accessControl: boolean }>('game/mtc-mode-settings');
      // Soundcheck looks like the national check for this pupil, and goes at their own pace: they get no messages.
      if (mtc.mtcMode && mtc.accessControl) return;
      const { messages } = await this.messageApi.getPendingMessages();
      // By now somebody else may be signed in, or a game be running: then the message waits for the next sign-in.
      const isFree = this.store.isStillHere(pupilId) && !isPlayAddress(this.router.url);
      if (messages?.length && isFree) await this.showStudentMessage(messages[0]);
    } catch (error) {
      console.error(`Failed to load pending messages: ${errorToText(error)}`);
    }
  }

  private async showStudentMessage(message: StudentMessage): Promise<void> {
    const dialog = this.dialog.open(StudentMessageModalComponent, {
      data: message,
      width: '80%',
      maxWidth: '900px',
      panelClass: ['app-full-bleed-dialog'],
    });
    dialog.afterClosed().subscribe(() => {
      this.messageApi
        .dismissMessage(message.key)
        .catch((error: unknown) => console.error('Failed to dismiss message:', error));
    });
    await firstValueFrom(dialog.afterOpened());
  }

  private inWords<Data extends Texts>(data: Data) {
    const { title, message, action } = data;
    return {
      ...data,
      title: title && asText(this.translate, title),
      message: message && asMarkup(this.translate, message),
      action: action && asText(this.translate, action),
    };
  }

  private freeErrorId(): string | undefined {
    const open = this.dialog.openDialogs;
    return open.some(({ id }) => id.startsWith('error-dialog')) ? undefined : `error-dialog-${open.length}`;
  }

  private snackClasses(own: string): string[] {
    const theme = this.store.user?.settings?.themeColor;
    return this.store.a11yTheme ? [own, 'a11y-theme', ...(theme ? [theme] : [])] : [own];
  }

  // No screen asks for what follows yet

  describe(
    game: DescriptionDialogData['game'],
    settings: DescriptionDialogData['settings'],
  ): MatDialogRef<DialogDescriptionComponent> {
    return this.dialog.open(DialogDescriptionComponent, { data: { game, settings }, hasBackdrop: false });
  }
}
