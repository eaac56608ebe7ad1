import {
  Component,
  computed,
  contentChild,
  effect,
  type ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { CsvButtonComponent } from '#app/kit/dialogs/frame/csv-button.component';
import type { CsvDownloadSettings } from '#app/kit/dialogs/frame/csv-download-settings';
import { MessageService } from '#app/kit/dialogs/message.service';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { CardComponent } from '#app/kit/cards/card.component';
import { PaginatorComponent } from './paginator.component';
import { SessionDownloadError, SessionDownloadService } from './session-download.service';

/** Keeps the card's header and the table's header row in sight while the page scrolls. Pixels. */
interface StickyPageOptions {
  /** Distance of the header from the top of the window. */
  cardHeaderCssTop?: number;
  /** The same as `hasInfoIconsInHead`. */
  headerWithIcons?: boolean;
  // The browser's own `position: sticky` needs neither of these.
  scrollTopToStick?: number;
  spaceHolderHeight?: number;
}

/** The card that tables stand in. The table and its paginator are the owner's. */
@Component({
  selector: 'qlv-table',
  imports: [CardComponent, CsvButtonComponent, ScrollAreaDirective],
  templateUrl: './table.component.html',
  styleUrl: './table.component.scss',
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class TableComponent {
  private readonly downloads = inject(SessionDownloadService);
  private readonly message = inject(MessageService);

  readonly title = input<string>();
  readonly icon = input<string>();
  readonly loading = input<boolean>();
  readonly empty = input<boolean>();
  readonly restricted = input<boolean>();
  /** An empty table shows only the `empty-custom` content. */
  readonly customEmpty = input<boolean>();
  readonly downloadCsv = input<CsvDownloadSettings | null>();
  /** Names the CSV button for the guided tours of the help chat. */
  readonly csvIntercomTag = input<string>();
  /** The table scrolls inside the card, under its header row. */
  readonly sticky = input<boolean>();
  readonly stickyHeight = input('calc(100vh - 170px)');
  /** Lifts that bound. */
  readonly maxHeight = input(false);
  readonly minWidth = input<number>();
  readonly fullContentHeight = input<boolean>();
  readonly disableScroll = input<boolean>();
  readonly flat = input(false);
  readonly borderRadius = input(true);
  readonly margin = input(true);
  readonly fullscreenLink = input(false);
  readonly clearHeader = input<boolean>();
  /** Sets a class that no style sheet knows yet. */
  readonly hasInfoIconsInHead = input<boolean>();
  readonly toolbarHeight = input<number>();
  readonly toolbarClass = input<string>();
  readonly toolbarContentClass = input<string>();
  readonly toolbarPadding = input<boolean>();
  readonly stickyPageOptions = input<StickyPageOptions>();

  // Screens pass these too; they change nothing.
  readonly tableEl = input<unknown>();
  readonly dashboard = input<unknown>();
  readonly dialog = input<unknown>();
  readonly xScroll = input<unknown>();

  readonly downloadCsvClicked = output<CsvDownloadSettings>();

  private readonly pager = contentChild(PaginatorComponent);
  private readonly rows = viewChild<ElementRef<HTMLElement>>('rows');

  constructor() {
    effect((onCleanup) => {
      // A new page is read from its top.
      const turning = this.pager()?.selectedPageChange.subscribe(() => this.rows()?.nativeElement.scrollTo({ top: 0 }));
      onCleanup(() => turning?.unsubscribe());
    });
  }

  protected readonly cardClasses = computed(() => ({
    bounded: !!this.sticky(),
    'disable-scroll': !!this.disableScroll(),
    'no-br': !this.borderRadius(),
    'border-none': !this.borderRadius(),
    'clear-table-header': !!this.clearHeader(),
    'has-info-icon': !!(this.hasInfoIconsInHead() || this.stickyPageOptions()?.headerWithIcons),
    'toolbar-p-5': !!this.toolbarPadding(),
  }));
  protected readonly cardStyles = computed((): Record<string, string> => {
    const styles: Record<string, string> = {};
    if (this.sticky()) styles['max-height'] = this.maxHeight() ? 'initial' : this.stickyHeight();
    if (this.minWidth()) styles['min-width'] = `${this.minWidth()}px`;
    return styles;
  });

  protected async save(): Promise<void> {
    const settings = this.downloadCsv();
    if (!settings || this.empty() || this.loading()) return;
    if (settings.useApi) {
      this.downloadCsvClicked.emit(settings);
      return;
    }
    try {
      await this.downloads.download(settings, this.empty(), this.loading());
    } catch (error) {
      if (!(error instanceof SessionDownloadError)) throw error;
      this.message.alert({ error: error.message });
    }
  }
}
