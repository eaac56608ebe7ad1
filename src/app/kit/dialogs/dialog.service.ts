import type { ComponentType } from '@angular/cdk/portal';
import { inject, Service, type TemplateRef } from '@angular/core';
import { MatDialog, type MatDialogConfig, type MatDialogRef, MatDialogState } from '@angular/material/dialog';
import { map } from 'rxjs';
import { SETTLING, SETTLING_MS } from '#app/kit/presses/press-guard';
import { hasSameContent } from '#app/kit/state/same-content';

type Content<T> = ComponentType<T> | TemplateRef<T>;

/**
 * Opens dialogs, each with a moment in which it takes no press: the second press of a double press was not meant for
 * it.
 */
@Service()
export class DialogService {
  private readonly dialogs = inject(MatDialog);
  private readonly asked = new WeakMap<object, { content: unknown; data: unknown }>();

  readonly afterOpened = this.dialogs.afterOpened;
  readonly afterAllClosed = this.dialogs.afterAllClosed;

  get openDialogs(): readonly MatDialogRef<unknown>[] {
    return this.dialogs.openDialogs;
  }

  /**
   * A dialog that is open already isn't opened twice: the caller gets the open one, whose answer goes to whoever asked
   * first.
   */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- as the library's own: callers name what they expect
  open<T, D = any, R = any>(content: Content<T>, config?: MatDialogConfig<D>): MatDialogRef<T, R> {
    const asked = { content, data: config?.data };
    const same = this.openDialogs.find(
      (open) => open.getState() === MatDialogState.OPEN && hasSameContent(this.asked.get(open), asked),
    ) as MatDialogRef<T, R> | undefined;
    if (same) return withoutAnswer(same);

    const opened = this.dialogs.open<T, D, R>(content, config);
    this.asked.set(opened, asked);
    opened.addPanelClass(SETTLING);
    setTimeout(() => opened.removePanelClass(SETTLING), SETTLING_MS);
    return opened;
  }

  closeAll(): void {
    this.dialogs.closeAll();
  }
}

const withoutAnswer = <T, R>(open: MatDialogRef<T, R>): MatDialogRef<T, R> =>
  Object.create(open, {
    beforeClosed: { value: () => open.beforeClosed().pipe(map(() => undefined)) },
    afterClosed: { value: () => open.afterClosed().pipe(map(() => undefined)) },
  });
