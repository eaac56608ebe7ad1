import { Component, computed, inject, input, output } from '@angular/core';
import { MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { CsvExport } from '#app/core/platform/csv-export';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { ChosenFocusDirective } from './chosen-focus.directive';
import type { CsvDownloadSettings } from './csv-download-settings';
import { DialogTextDirective } from './dialog-text.directive';
import { DialogToolbarComponent } from './dialog-toolbar.component';
import { PageToolbarComponent } from './page-toolbar.component';

/** The frame of nearly every dialog: title bar, toolbars, scrolling content, actions, a bar while it is busy. */
@Component({
  selector: 'qlv-dialog',
  imports: [
    DialogTextDirective,
    DialogToolbarComponent,
    DvIconComponent,
    MatDialogClose,
    MatDialogTitle,
    MatProgressBar,
    PageToolbarComponent,
    ScrollAreaDirective,
    TranslatePipe,
  ],
  templateUrl: './dialog.component.html',
  styleUrl: './dialog.component.scss',
  hostDirectives: [ChosenFocusDirective],
  host: {
    // `title` is an input. Browsers would show the attribute of that name as a tooltip.
    '[attr.title]': 'null',
    '[class.tabbing]': 'store.tabbing',
    '[class.cogwick]': 'isCogwick()',
    '(document:keydown.tab)': 'store.tabbing = true',
    '(document:keydown.shift.tab)': 'store.tabbing = true',
  },
})
export class DialogComponent {
  protected readonly store = inject(AppStore);
  private readonly csv = inject(CsvExport);
  private readonly translate = inject(TranslateService);

  readonly title = input<string>();
  /** Names of the picture icon and of the symbol before the title. */
  readonly icon = input<string>();
  readonly matIcon = input<string>();
  /** Class of the title bar and of the element around it, in place of the bar's own background. */
  readonly titleClass = input<string>();
  readonly closeBtnClass = input('bg-1');
  /** Hides the close mark in the title bar, for a dialog that must not be left that way. */
  readonly removeClose = input(false);
  /** Height of the title bar, in pixels. */
  readonly mainToolbarHeight = input(64);
  /** Shows the title bar. */
  readonly diagToolbar = input(true);
  /** Hides the close mark that floats over a dialog without a title bar. */
  readonly hideHoveringExit = input(false);
  /** Handed on to the title bar, which looks the same. */
  readonly redToolbar = input<boolean>();
  /** A table that the title bar offers as a file. No dialog has one yet. */
  readonly downloadCsv = input<CsvDownloadSettings>();
  /** Shows a second bar below the title bar, for the content marked `toolbar`, and its height in pixels. */
  readonly toolbar = input(false);
  readonly toolbarHeight = input(64);
  /** Shows the content marked `customToolbar` below the bars. */
  readonly customToolbar = input(false);
  readonly loading = input(false);
  readonly actions = input(true);
  readonly hideActionsBarBorder = input(false);
  readonly darkActions = input(false);
  readonly actionClass = input('');
  readonly contentPadding = input(true);
  readonly padding = input(true);
  /** "w" gives the content the class "bg-w". */
  readonly bg = input<string>();
  readonly contentStyling = input<Record<string, string | number>>({});
  readonly pink = input<boolean>();
  readonly bgColour = input<string>();
  readonly noHolder = input(false);
  readonly wide = input(false);
  readonly taller = input<boolean>();
  readonly fullContentHeight = input<boolean>();
  readonly maxFullContentHeight = input<boolean>();
  readonly maxContent = input(false);
  readonly noScroll = input(false);
  readonly isCogwick = input<boolean>();
  /** Changes nothing. */
  readonly fullscreen = input(false);

  readonly downloadCsvClicked = output<CsvDownloadSettings>();

  protected readonly contentClasses = computed(() => ({
    'content-padding': this.contentPadding(),
    'margin-0': !this.padding(),
    'padding-0': !this.padding(),
    [`bg-${this.bg()}`]: !!this.bg(),
    'h-full': !!this.fullContentHeight(),
    'max-h-full': !!this.maxFullContentHeight(),
    'max-content': this.maxContent(),
    'no-scroll': this.noScroll(),
    taller: !!this.taller(),
  }));

  protected readonly saveCsv = action(async (settings: CsvDownloadSettings) => {
    if (settings.useApi) {
      this.downloadCsvClicked.emit(settings);
      return;
    }
    const name = settings.title ? String(this.translate.instant(settings.title)) : '';
    await this.csv.downloadCsv(settings.data ?? [], name, settings.cols, settings.colsDisplayNames);
  });
}
