/*
 * Puts the language picker on a card with an OK button that does nothing but emit `done`: choosing
 * is left to the picker, and the button can be pressed without touching it.
 */
import { Component, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { LanguagePickerComponent } from '#app/shell/i18n/language-picker.component';

@Component({
  selector: 'qlv-setup-language-selection',
  imports: [LanguagePickerComponent, MatButton, TranslatePipe],
  template: `
    <h1>{{ 'setupPage.chooseYourLanguage' | translate }}</h1>
    <qlv-language-picker [extended]="true" [stretch]="true" />
    <button matButton="filled" type="button" (click)="done.emit()">{{ 'COMMON.ok' | translate }}</button>
  `,
  host: { class: 'paper stack text-center' },
})
export class SetupLanguageSelectionComponent {
  readonly done = output();
}
