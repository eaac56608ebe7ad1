import { Directive, inject, input } from '@angular/core';
import { LogApi } from '#app/core/net/endpoints/log/log.api';

/** Records clicks on a link or menu entry, which works as it would without. */
@Directive({ selector: '[qlvLogClick]', host: { '(click)': 'record()' } })
export class LogClickDirective {
  private readonly log = inject(LogApi);

  /** Text that names the click in the log, or its translation key. */
  readonly qlvLogClick = input<string>();
  /** What the log notes besides. No menu gives these two yet. */
  readonly logUrl = input<string | null>(null);
  readonly logService = input(1);

  protected record(): void {
    const name = this.qlvLogClick();
    if (name) this.log.link(name, this.logUrl(), this.logService()).subscribe({ error: () => undefined });
  }
}
