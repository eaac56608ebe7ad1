import type { ComponentType } from '@angular/cdk/portal';
import type { MatDialogConfig } from '@angular/material/dialog';
import type { CustomGroup } from '#app/core/net/endpoints/competition/competition-records';
import type { DialogService } from '#app/kit/dialogs/dialog.service';

export interface GroupDialogData {
  group: CustomGroup;
  /** Shows the groups as the dialog has changed them. It closes after that. */
  saved: () => Promise<void>;
}

export const maxGroupNameLength = 30;
/** The width of the dialogs in which members are picked. */
export const pickerWidth = '860px';

/** Opens a dialog about custom groups. */
export function openGroupDialog(
  dialogs: DialogService,
  component: ComponentType<unknown>,
  config: MatDialogConfig<Partial<GroupDialogData>>,
): void {
  dialogs.open(component, { width: '480px', maxWidth: '96vw', ...config });
}
