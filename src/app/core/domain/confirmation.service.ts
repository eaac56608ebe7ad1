import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { injectMessages, NoticesService } from '#app/core/display/notices.service';
import type { Wording } from '#app/core/display/wording';

export interface Question {
  title: Wording;
  /** The question; it may hold markup. Given as `{ key, params }`, names in it are escaped. */
  message: Wording;
  /** Label of the confirming button; "Yes" without one. */
  action?: Wording;
  imageUrl?: string;
  panelClass?: string | string[];
  redToolbar?: boolean;
  hideCancel?: boolean;
  warnAction?: boolean;
  /** The name by which the help chat's guided tours find the confirming button. */
  confirmIntercomAtt?: string;
}

/** Asks the user before something is done. The code of the dialogs loads with the first question. */
@Service()
export class ConfirmationService {
  private readonly message = injectMessages();
  private readonly notices = inject(NoticesService);

  /** Whether the user agrees. Closing the dialog without an answer counts as no. */
  async ask(question: Question): Promise<boolean> {
    const dialog = (await this.message()).confirm(question);
    return (await firstValueFrom(dialog.afterClosed(), { defaultValue: false })) === true;
  }

  alert(title: Wording, message: Wording): Promise<void> {
    return this.notices.alert({ title, message });
  }
}
