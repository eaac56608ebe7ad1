import type { ComponentType } from '@angular/cdk/portal';
import type { MatDialogConfig } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import type { CustomGroup } from '#app/core/net/endpoints/competition/competition-records';
import type { DialogService } from '#app/kit/dialogs/dialog.service';

export interface GroupDialogData {
  group: CustomGroup;
}

export const maxGroupNameLength = 30;
/** The width of the dialogs in which members are picked. */
export const pickerWidth = '860px';

/** Opens a dialog about custom groups. Gives true when it has changed the school's groups. */
export async function openGroupDialog(
  dialogs: DialogService,
  component: ComponentType<unknown>,
  config: MatDialogConfig<GroupDialogData>,
): Promise<boolean> {
  const dialog = dialogs.open(component, { width: '480px', maxWidth: '96vw', ...config });
  return (await firstValueFrom(dialog.afterClosed(), { defaultValue: false })) === true;
}
