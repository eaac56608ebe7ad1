import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { MatSlideToggle, type MatSlideToggleChange } from '@angular/material/slide-toggle';
import { type Params, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvHelpButtonComponent } from '#app/kit/dv/buttons/dv-help-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Pixels that a page has scrolled when its tabs begin to stay in sight. */
const stickyFrom = 73;

/** Frame of a full page: the way back, header content, tabs that can stay in sight, the content. */
@Component({
  selector: 'qlv-page',
  imports: [DvHelpButtonComponent, DvIconComponent, MatSlideToggle, RouterLink, TranslatePipe],
  templateUrl: './page.component.html',
  styleUrl: './page.component.scss',
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null', '[class.stuck]': 'stuck()', '[class.full]': '!notFullPage()' },
})
export class PageComponent {
  protected readonly store = inject(AppStore);

  readonly backUrl = input<string | readonly unknown[]>();
  readonly backUrlQueryParams = input<Params>();
  readonly backText = input<string>();
  /** With any value, the way back leads nowhere by itself: it only tells the screen by `backClicked`. */
  readonly customBackUrl = input<unknown>();
  readonly helpLink = input<string>();
  readonly toggleText = input<string>();
  readonly toggleEnabled = input<boolean>();
  /** Pixels by which the page is scrolled, as the screen tells them. */
  readonly scrollTop = input<number>();
  readonly notFullPage = input(false);
  /** The page has no bar of its own on phones, as most have, and needs the top of this frame there, too. */
  readonly topOnPhones = input(false, { transform: booleanAttribute });

  // Screens pass these too; the frame draws none of them.
  readonly pageTitle = input<unknown>();
  readonly title = input<unknown>();
  readonly icon = input<unknown>();
  readonly queryParams = input<unknown>();
  readonly padBottom = input(true);

  readonly toggleChanged = output<MatSlideToggleChange>();
  readonly backClicked = output<void>();

  protected readonly stuck = computed(() => (this.scrollTop() ?? 0) > stickyFrom);
}
