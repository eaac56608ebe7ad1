import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { injectMessages, NoticesService } from '#app/core/display/notices.service';
import type { Wording } from '#app/core/display/wording';

export interface Question {
  title: Wording;
  /** Formatted text. Give it as `{ key, params }`, and names in it are escaped. */
  message: Wording;
  /** Label of the confirming button; "Yes" without one. */
  action?: Wording;
  imageUrl?: string;
  panelClass?: string | string[];
  redToolbar?: boolean;
  hideCancel?: boolean;
  warnAction?: boolean;
  confirmIntercomAtt?: string;
}

/** Asks the user before something is done. The dialogs load with the first question. */
@Service()
export class ConfirmationService {
  private readonly message = injectMessages();
  private readonly notices = inject(NoticesService);

  /** False also when the dialog is closed without an answer. */
  async ask(question: Question): Promise<boolean> {
    const dialog = (await this.message()).confirm(question);
    return (await firstValueFrom(dialog.afterClosed(), { defaultValue: false })) === true;
  }

  alert(title: Wording, message: Wording): Promise<void> {
    return this.notices.alert({ title, message });
  }
}
