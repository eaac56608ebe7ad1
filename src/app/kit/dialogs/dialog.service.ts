import type { ComponentType } from '@angular/cdk/portal';
import { DOCUMENT, inject, Service, type TemplateRef } from '@angular/core';
import { MatDialog, type MatDialogConfig, type MatDialogRef, MatDialogState } from '@angular/material/dialog';
import { NavigationStart, Router } from '@angular/router';
import { map } from 'rxjs';
import { pressEscape } from '#app/core/platform/press-escape';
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
  private readonly router = inject(Router);
  private readonly document = inject(DOCUMENT);
  private readonly asked = new WeakMap<object, { content: unknown; data: unknown }>();
  /** Those that the browser's Back leaves alone: they stay open from one page to the next. */
  private readonly lasting = new WeakSet<object>();

  readonly afterOpened = this.dialogs.afterOpened;
  readonly afterAllClosed = this.dialogs.afterAllClosed;

  constructor() {
    this.router.events.subscribe((event) => {
      const isBack = event instanceof NavigationStart && event.navigationTrigger === 'popstate';
      // One that is just closing holds nobody any more.
      const holds = (open: MatDialogRef<unknown>) => open.getState() === MatDialogState.OPEN && !this.lasting.has(open);
      if (isBack && this.openDialogs.some(holds)) this.stayOnPage();
    });
  }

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

    // The library would close every dialog as soon as the browser's Back is pressed, with all that was typed there.
    const opened = this.dialogs.open<T, D, R>(content, { ...config, closeOnNavigation: false });
    if (config?.closeOnNavigation === false) this.lasting.add(opened);
    this.asked.set(opened, asked);
    opened.addPanelClass(SETTLING);
    setTimeout(() => opened.removePanelClass(SETTLING), SETTLING_MS);
    return opened;
  }

  closeAll(): void {
    this.dialogs.closeAll();
  }

  /** Over a page with an open dialog, the browser's Back does what Escape does, as a phone's back button does. */
  private stayOnPage(): void {
    const navigation = this.router.currentNavigation();
    // Everybody is to hear of the start before the end.
    queueMicrotask(() => navigation?.abort());
    pressEscape(this.document);
  }
}

const withoutAnswer = <T, R>(open: MatDialogRef<T, R>): MatDialogRef<T, R> =>
  Object.create(open, {
    beforeClosed: { value: () => open.beforeClosed().pipe(map(() => undefined)) },
    afterClosed: { value: () => open.afterClosed().pipe(map(() => undefined)) },
  });
