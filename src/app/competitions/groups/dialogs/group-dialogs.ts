import type { ComponentType } from '@angular/cdk/portal';
import type { MatDialogConfig } from '@angular/material/dialog';
import type { CustomGroup } from '#app/core/net/endpoints/competition/competition-records';
import type { DialogService } from '#app/kit/dialogs/dialog.service';

export interface GroupDialogData {
  group: CustomGroup;
}

export const maxGroupNameLength = 30;
/** The width of the dialogs in which members are picked. */
export const pickerWidth = '860px';

/**
 * Opens a dialog about custom groups.
 * @param saved shows the groups as the dialog has changed them; the dialog closes after that
 */
export function openGroupDialog(
  dialogs: DialogService,
  component: ComponentType<unknown>,
  saved: () => Promise<void>,
  config: MatDialogConfig<GroupDialogData>,
): void {
  dialogs.open(component, { width: '480px', maxWidth: '96vw', ...config, data: { ...config.data, saved } });
}
