import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { injectMessages, NoticesService } from '#app/core/display/notices.service';

export interface Question {
  title: string;
  /** Formatted text: whatever people have typed goes through `escapeMarkup` first. */
  message: string;
  /** Label of the confirming button. */
  action: string;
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

  alert(title: string, message: string): Promise<void> {
    return this.notices.alert({ title, message });
  }
}
