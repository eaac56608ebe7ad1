/*
 * Follows the pointer over the host's content and shows a floating box for the nearest element
 * whose listed styles differ from the defaults. `inspect` climbs from the element under the
 * pointer towards the host, asks `StyleInfoService` for markup at each step and stops at the first
 * that has some. The boxes hang on the document's body, outside the host, so they must be removed
 * by hand.
 */
import { computed, DestroyRef, Directive, DOCUMENT, effect, ElementRef, inject, input } from '@angular/core';
import { StyleInfoService } from './style-info.service';

const boxClass = 'dv-scan-css-tooltip';

/** For developers: says beside the element under the pointer where its styles come from. */
@Directive({
  selector: '[qlvScanElementCss]',
  host: { '(mouseover)': 'inspect($event)', '(mouseout)': 'hideTooltip()' },
})
export class ScanElementCssDirective {
  private readonly styles = inject(StyleInfoService);
  private readonly document = inject(DOCUMENT);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Names of style properties, separated by blanks. */
  readonly qlvScanElementCss = input('');
  /**
   * The filter drops the empty names that doubled blanks leave: "color  width" gives two names,
   * not three.
   */
  private readonly activeProperties = computed(() =>
    this.qlvScanElementCss()
      .split(' ')
      .filter((name) => name.trim()),
  );

  constructor() {
    effect(() => {
      // Read only so that the effect runs again when the list changes; a box drawn for the old
      // list is then removed.
      this.activeProperties();
      this.hideTooltip();
    });
    // The box is no child of the host and would otherwise outlive it.
    inject(DestroyRef).onDestroy(() => this.hideTooltip());
  }

  showTooltip(element: Element, content: string): void {
    this.hideTooltip();
    const box = this.document.createElement('div');
    const { right, top } = element.getBoundingClientRect();
    box.className = boxClass;
    // Expects finished markup. `getStyleInfo` escapes the names and values it puts in; another
    // caller has to do the same.
    box.innerHTML = content;
    box.style.left = `${right + 10}px`;
    box.style.top = `${top}px`;
    this.document.body.append(box);
  }

  /**
   * Finds boxes by their class in the whole document, so it also removes those of other hosts: at
   * most one is shown at a time.
   */
  hideTooltip(): void {
    for (const box of this.document.querySelectorAll(`.${boxClass}`)) box.remove();
  }

  protected inspect(event: Event): void {
    // Keeps an outer host with the same directive from answering the same event and replacing this
    // box with its own.
    event.stopPropagation();
    const properties = this.activeProperties();
    let element = properties.length ? (event.target as Element | null) : null;
    while (element) {
      const content = this.styles.getStyleInfo(element, properties);
      if (content) return this.showTooltip(element, content);
      // The host itself is still examined; after it the climb ends, so nothing outside the host is
      // reported.
      element = element === this.host ? null : element.parentElement;
    }
    this.hideTooltip();
  }
}
