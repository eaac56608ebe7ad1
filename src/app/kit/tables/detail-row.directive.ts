import { Directive, effect, inject, input, type TemplateRef, untracked, ViewContainerRef } from '@angular/core';

/** Draws the detail of a table row right below it while it is open. No screen uses it yet. */
// Named like the table directives that it stands beside.
// eslint-disable-next-line @angular-eslint/directive-selector
@Directive({ selector: '[cdkDetailRow]', host: { '[class.expanded]': 'opened()' } })
export class DetailRowDirective<Row> {
  private readonly container = inject(ViewContainerRef);

  readonly cdkDetailRow = input<Row>();
  readonly cdkDetailRowTpl = input<TemplateRef<{ $implicit: Row }>>();
  readonly opened = input<boolean>();

  constructor() {
    effect(() => {
      const opened = this.opened();
      this.container.clear();
      // Only opening draws the detail: another record or template counts from the next opening on.
      const [row, template] = untracked(() => [this.cdkDetailRow(), this.cdkDetailRowTpl()] as const);
      if (opened && row && template) this.container.createEmbeddedView(template, { $implicit: row });
    });
  }
}
