/*
 * Draws a coloured notice with optional icon, label, text, link, expandable part, close button and
 * action button, each shown according to its input. The component itself holds just two states,
 * whether the extra text is open and whether the notice has been closed. The host learns of a
 * closing and of a click on the action button through outputs.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvCloseButtonComponent } from '#app/kit/dv/buttons/dv-close-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/**
 * The keys double as the permitted values of `variant`, and the template uses the variant as a
 * class name, too. A new key therefore also needs its colours in the style sheet.
 */
const icons = {
  info: 'info',
  success: 'check_circle',
  warning: 'warning',
  error: 'emergency_home',
};

/** A notice inside a page. */
@Component({
  selector: 'dv-alert',
  imports: [DvButtonComponent, DvCloseButtonComponent, DvIconComponent, TranslatePipe],
  template: `
    @if (!isHidden()) {
      <div class="box {{ variant() }}" [style.inline-size]="width()">
        <div class="row" [class.top]="label()">
          @if (showIcon()) {
            <dv-icon class="mark" [fontIcon]="iconName()" [isSolid]="true" />
          }
          <div class="text">
            @if (label()) {
              <strong>{{ label() }}</strong>
            }
            @if (messageHtml()) {
              <div [innerHTML]="messageHtml()"></div>
            } @else if (text()) {
              <div>{{ text() }}</div>
            }
          </div>
          @if (linkUrl()) {
            @if (linkText()) {
              <a [href]="linkUrl()" target="_blank" rel="noopener noreferrer">{{ linkText() }}</a>
            }
          } @else if (showMore()) {
            <button type="button" class="more" [attr.aria-expanded]="isExpanded()" (click)="toggleShowMore()">
              {{ (isExpanded() ? 'COMMON.showLess' : 'COMMON.showMore') | translate }}
            </button>
          }
          @if (showCloseButton()) {
            <dv-close-button class="mark" (click)="closeAlert()" />
          }
        </div>
        @if (showMoreText() && isExpanded() && !linkUrl()) {
          <p class="revealed">{{ showMoreText() }}</p>
        }
        @if (ctaText()) {
          <dv-button variant="info" fullWidth [text]="ctaText()" (onClick)="ctaClick.emit($event)" />
        }
        <ng-content />
      </div>
    }
  `,
  styleUrl: './dv-alert.component.scss',
})
export class DvAlertComponent {
  readonly variant = input<keyof typeof icons>('info');
  readonly label = input<string>();
  /**
   * Shown only when `messageHtml` is empty.
   */
  readonly text = input<string>();
  /** HTML that shows in place of the text; it passes the sanitiser. */
  readonly messageHtml = input<string>();
  /**
   * Offers the button that reveals `showMoreText`. It gives way to a link: once `linkUrl` is set,
   * neither the button nor the revealed text appears.
   */
  readonly showMore = input(false);
  readonly showMoreText = input<string>();
  readonly showCloseButton = input(false);
  readonly showIcon = input(true);
  /** A CSS length with its unit. */
  readonly width = input<string>();
  /**
   * Needs `linkText` to become visible. Without it there is no link, yet the address alone still
   * suppresses the button for more text.
   */
  readonly linkUrl = input<string>();
  readonly linkText = input<string>();
  /**
   * An empty or unset text leaves the action button out.
   */
  readonly ctaText = input<string>();

  /**
   * Passes the click on and changes nothing here: the notice stays open unless the host removes
   * it.
   */
  readonly ctaClick = output<MouseEvent>();
  readonly closed = output();

  protected readonly isExpanded = signal(false);
  /**
   * Set by `closeAlert` and never reset. The template then draws nothing, but the component lives
   * on until its host drops it.
   */
  protected readonly isHidden = signal(false);
  /** The service sends notices, too, and may know more variants one day. */
  protected readonly iconName = computed(() => icons[this.variant()] ?? icons.info);

  /**
   * Flips the state from its current value. The template reads it for the button's caption, for
   * `aria-expanded` and for the extra paragraph, so the three stay in step.
   */
  toggleShowMore(): void {
    this.isExpanded.update((expanded) => !expanded);
  }

  /** Closes the notice for good: it does not come back with another text. */
  closeAlert(): void {
    // Hidden before the host is told, so a host that reacts to `closed` finds the notice already
    // marked as closed.
    this.isHidden.set(true);
    this.closed.emit();
  }
}
