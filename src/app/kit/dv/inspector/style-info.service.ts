/*
 * Compares an element's computed styles with those of a bare element of the same tag and turns the
 * differences into rows of markup. For each differing property it looks for the source, first in
 * the element's own style attribute, then in the style sheets from the last rule backwards. Simple
 * rgb colours are shown as hex, and the texts are escaped on their way into the markup.
 */
import { DOCUMENT, inject, Service } from '@angular/core';
import { escapeMarkup } from '#app/core/display/escape-markup';

const colourProperties = ['color', 'background'];
/**
 * Matches only a whole value of three channels, so colours with an alpha part and longer
 * `background` values are shown as they are. Without the g flag, `test` and `exec` keep no
 * position between calls.
 */
const rgb = /^rgb\(\s*(\d+)\s*,\s*(\d+)\s*,\s*(\d+)\s*\)$/;

/** Finds which styles of an element differ from the browser's own, and which rule set them. */
@Service()
export class StyleInfoService {
  private readonly document = inject(DOCUMENT);

  /** Markup for the floating box; none when nothing differs. */
  getStyleInfo(element: Element, properties: readonly string[]): string | null {
    const style = getComputedStyle(element);
    // Has to be in the document to get computed styles. There it also takes on what the body
    // passes down and what rules for the bare tag set, so such styles don't count as differences.
    const fresh = this.document.body.appendChild(this.document.createElement(element.tagName));
    const defaults = getComputedStyle(fresh);
    const rows = properties
      .filter((property) => style.getPropertyValue(property) !== defaults.getPropertyValue(property))
      .map((property) => {
        const value = this.getStyleDisplayValue(property, style.getPropertyValue(property));
        const source = this.getStyleSource(element, property) ?? 'Unknown';
        return (
          `<div class="tooltip-row"><span class="tooltip-prop">${this.escapeHtml(property)}:</span> ` +
          `<span class="tooltip-value">${this.escapeHtml(value)}</span> ` +
          `<span class="tooltip-classes">(${this.escapeHtml(source)})</span></div>`
        );
      });
    // Must wait until the rows are built: `defaults` is a live view and loses its values once the
    // element is gone.
    fresh.remove();
    if (!rows.length) return null;
    return `<div class="tooltip-tag">&lt;${this.escapeHtml(element.tagName.toLowerCase())}&gt;</div>${rows.join('')}`;
  }

  getStyleSource(element: Element, property: string): string | null {
    if ((element as HTMLElement).style?.getPropertyValue(property)) return 'inline-style';
    for (const sheet of [...this.document.styleSheets].reverse()) {
      // Stands inside the loop so that a sheet that throws is skipped and the search goes on with
      // the one before it.
      try {
        const rule = [...sheet.cssRules]
          .reverse()
          .find(
            (rule) =>
              rule instanceof CSSStyleRule &&
              rule.style.getPropertyValue(property) &&
              element.matches(rule.selectorText),
          );
        if (rule) return this.simplifySelector((rule as CSSStyleRule).selectorText);
      } catch {
        // The sheet belongs to another origin, or holds a selector that this browser doesn't know.
      }
    }
    return null;
  }

  /**
   * Keeps only the parts that begin with a class: ".panel .title span" becomes ".panel .title",
   * while "div.box" leaves an empty text.
   */
  simplifySelector(selector: string): string {
    return selector
      .split(/\s+/)
      .filter((part) => part.startsWith('.'))
      .join(' ');
  }

  getStyleDisplayValue(property: string, value: string): string {
    return this.isColorProperty(property) && this.isRgbColor(value) ? this.rgbToHex(value) : value;
  }

  isColorProperty(property: string): boolean {
    return colourProperties.includes(property) || property.endsWith('-color');
  }

  isRgbColor(value: string): boolean {
    return rgb.test(value);
  }

  /**
   * Pads each channel to two digits: "rgb(255, 0, 10)" gives ff, 00 and 0a, so "#ff000a". A value
   * that doesn't match gives a bare "#", hence the check with `isRgbColor` beforehand.
   */
  rgbToHex(value: string): string {
    const channels = rgb.exec(value)?.slice(1) ?? [];
    return `#${channels.map((channel) => Number(channel).toString(16).padStart(2, '0')).join('')}`;
  }

  escapeHtml(text: string): string {
    return escapeMarkup(text);
  }
}
