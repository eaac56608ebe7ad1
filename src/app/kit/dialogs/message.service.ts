import { Service } from '@angular/core';
import type { MatDialogRef } from '@angular/material/dialog';
import type { MatSnackBarRef, TextOnlySnackBar } from '@angular/material/snack-bar';

export interface AlertDialogData {
  title: string;
  message: string;
}

export interface ConfirmDialogData {
  title: string;
  message: string;
  action: string;
  redToolbar?: boolean;
  hideCancel?: boolean;
  warnAction?: boolean;
  confirmIntercomAtt?: string;
  panelClass?: string | string[];
}

/** Talks to the user outside the screens' own templates. */
@Service()
export class MessageService {
  alert(_data: AlertDialogData): MatDialogRef<unknown> | undefined {
    throw new Error('not built yet');
  }

  confirm(_data: ConfirmDialogData): MatDialogRef<unknown, boolean> {
    throw new Error('not built yet');
  }

  success(_text: string, _action = ''): MatSnackBarRef<TextOnlySnackBar> {
    throw new Error('not built yet');
  }

  offlineMessage(_caller?: unknown): MatDialogRef<unknown> {
    throw new Error('not built yet');
  }

  async checkAndShowPendingMessages(): Promise<void> {
    throw new Error('not built yet');
  }
}
