import { Directive, inject, input } from '@angular/core';
import { PhoneService } from '#app/core/platform/phone/phone.service';

/** A link that leaves the client running: it opens in a new tab, and from the phone app in the system's browser. */
@Directive({
  selector: 'a[qlvOutsideLink]',
  host: { '[href]': 'qlvOutsideLink()', target: '_blank', rel: 'noopener noreferrer', '(click)': 'reroute($event)' },
})
export class OutsideLinkDirective {
  private readonly phone = inject(PhoneService);

  readonly qlvOutsideLink = input.required<string>();

  protected reroute(click: Event): void {
    const browser = this.phone.plugin('InAppBrowser');
    if (!browser) return;
    click.preventDefault();
    const address = this.qlvOutsideLink();
    // The phone app knows its target by this name, the blank before it included.
    browser
      .open({ url: encodeURI(address), target: ' _system' })
      .catch(() => window.open(address, '_blank', 'noopener'));
  }
}
