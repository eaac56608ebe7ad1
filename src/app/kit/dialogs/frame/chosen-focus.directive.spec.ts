/*
 * Opens two kinds of dialog frame twice each, once untouched and once with the second field
 * focused while the dialog still opens, and compares which field has the focus in the end. The
 * dialogs go through the app's own service with a real, short opening animation, since the choice
 * has to fall within it.
 */
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DialogComponent } from './dialog.component';
import { DialogFormComponent } from './dialog-form.component';

@Component({
  imports: [DialogComponent],
  template: `<qlv-dialog [removeClose]="true"><input name="first" /><input name="second" /></qlv-dialog>`,
})
class PlainDialog {}

@Component({
  imports: [DialogFormComponent],
  template: `<qlv-dialog-form><input name="first" /><input name="second" /></qlv-dialog-form>`,
})
class FormDialog {}

@Component({ template: '' })
class Page {
  readonly dialogs = inject(DialogService);
}

/** Milliseconds in which a dialog opens: time to choose another field before the first one gets the focus. */
const openingMs = 30;

it.each([PlainDialog, FormDialog])('%o gives its first field the focus, unless the user has chosen', async (dialog) => {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: MatIconRegistry, useClass: FakeMatIconRegistry }],
  });
  const { dialogs } = TestBed.createComponent(Page).componentInstance;
  const focused = async (choice?: string) => {
    const opened = dialogs.open(dialog, { autoFocus: 'input', enterAnimationDuration: openingMs });
    await vi.waitFor(() => expect(document.querySelector('input')).not.toBeNull());
    // Without a choice the selector looks for the name 'undefined', finds nothing, and the focus
    // is left to the dialog.
    document.querySelector<HTMLInputElement>(`input[name=${choice}]`)?.focus();
    await firstValueFrom(opened.afterOpened());
    await new Promise((resolve) => setTimeout(resolve, openingMs));
    // Read before closing, which takes the field away and moves the focus.
    const { name } = document.activeElement as HTMLInputElement;
    opened.close();
    await firstValueFrom(opened.afterClosed());
    return name;
  };
  // One run ends before the next begins. Side by side, the second call would get the dialog that
  // is already open, as the service doesn't open the same content twice.
  expect([await focused(), await focused('second')]).toEqual(['first', 'second']);
});
