/*
 * Shows the data behind a price in a modal dialog and copies it as JSON. The parent loads the data
 * and passes it in, either as a full record or as a failure, and shown tells the two apart for the
 * template. The panel doesn't remove itself: it emits close, and the parent has to act on it.
 */
import { JsonPipe } from '@angular/common';
import { afterNextRender, Component, computed, type ElementRef, input, output, signal, viewChild } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { action } from '#app/kit/state/action';
import { MoneyPipe } from '#app/commerce/subscriptions/model/money.pipe';
import type { SubscriptionDebugData, SubscriptionDebugFailure } from './subscription-debug-data';

const copiedMs = 2000;

/** A panel over the page that shows staff how a price came about. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'app-subscription-debug-panel',
  imports: [JsonPipe, MatIcon, MatIconButton, MatTooltip, MoneyPipe],
  templateUrl: './subscription-debug-panel.component.html',
  styleUrl: './subscription-debug-panel.component.scss',
  host: {
    '(pointerdown)': 'begin($event)',
    '(click)': 'end($event)',
    '(keydown.enter)': '$event.stopPropagation()',
  },
})
export class SubscriptionDebugPanelComponent {
  readonly debugData = input<SubscriptionDebugData | SubscriptionDebugFailure | null>();
  /** The discount code that applies. */
  readonly dcode = input<string | null>();
  readonly multiplanDiscount = input(false);
  readonly location = input<{ currency?: string; vat_percent?: number } | null>();

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly close = output();
  readonly refresh = output();

  protected readonly panel = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  private isPressedBeside = false;
  protected readonly copied = signal(false);
  /**
   * A failure is known by its error key, so a full record must never get a key of that name. Null
   * or undefined, as before the data arrive, gives neither a failure nor data.
   */
  protected readonly shown = computed(() => {
    const data = this.debugData();
    return data && 'error' in data ? { failure: data } : { data };
  });
  /**
   * The as const keeps each part a literal type, so that it can serve as a key of rawResponses.
   */
  protected readonly rawEntries = [
    { title: 'Organization Data', part: 'org' },
    { title: 'Product Extras', part: 'extras' },
    { title: 'Products', part: 'products' },
  ] as const;

  /**
   * Works only while shown holds data, which the template has to see to.
   */
  protected readonly copyDebugData = action(
    async () => {
      const { org, pupils, proRata, autoDiscounts, products, priceValidation, rawResponses } = this.shown().data!;
      // The manual discount is the code from the dcode input; the manualDiscount of the loaded
      // data isn't copied.
      const discounts = { auto: autoDiscounts, manual: this.dcode() ?? null, multiplan: this.multiplanDiscount() };
      const record = { org, pupils, proRata, discounts, products, priceValidation, rawResponses };
      await navigator.clipboard.writeText(JSON.stringify(record, null, 2));
      // Comes after the await, so a refused clipboard never shows as copied.
      this.copied.set(true);
      setTimeout(() => this.copied.set(false), copiedMs);
    },
    { inline: true },
  );

  constructor() {
    // showModal needs the dialog element, which exists only once the view has been rendered.
    afterNextRender(() => this.panel().nativeElement.showModal());
  }

  /**
   * A press on the backdrop has the dialog element itself as its target, while one on the contents
   * has an element within. The answer is kept for end, because a click doesn't tell where its
   * press began: text marked from a paragraph out to the backdrop ends in a click on the dialog,
   * their common ancestor.
   */
  protected begin({ target }: Event): void {
    this.isPressedBeside = target === this.panel().nativeElement;
  }

  /** Closes the panel after a press beside it. A press that began inside only marked text and doesn't count. */
  protected end({ target }: Event): void {
    if (this.isPressedBeside && target === this.panel().nativeElement) this.close.emit();
  }
}
