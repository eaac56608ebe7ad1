import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';

/** Lets a frame load an address. Only for addresses from the deployment's settings: nothing checks them any more. */
@Pipe({ name: 'toSafeUrl' })
export class ToSafeUrlPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(address: string): SafeResourceUrl {
    return address && this.sanitizer.bypassSecurityTrustResourceUrl(address);
  }
}
