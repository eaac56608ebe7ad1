import { inject, Service } from '@angular/core';
import { MatIconRegistry } from '@angular/material/icon';
import { DomSanitizer } from '@angular/platform-browser';
import { iconNames } from './icon-names';

/** Makes the client's picture icons known to the icon registry, which fetches each at its first use. */
@Service()
export class IconService {
  private readonly registry = inject(MatIconRegistry);
  private readonly sanitizer = inject(DomSanitizer);

  constructor() {
    this.init();
  }

  init(): void {
    for (const name of iconNames) this.createIcon(name);
  }

  /** Fetches icons before they are needed: without a connection they would be missing. */
  preload(names: readonly string[]): void {
    for (const name of names) this.registry.getNamedSvgIcon(name).subscribe({ error: () => undefined });
  }

  /** Registers one icon. Only for names fixed in the code: the address is trusted. */
  createIcon(name: string, fileName = name): void {
    this.registry.addSvgIcon(name, this.sanitizer.bypassSecurityTrustResourceUrl(`assets/icons/${fileName}.svg`));
  }
}
