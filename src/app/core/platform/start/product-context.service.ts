import { DOCUMENT, inject, Service, signal } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { AppStore } from '#app/core/state/app.store';
import { routeSegments } from '#app/core/state/page-address';

type Product = 'qlvo' | 'cogwick';

/** Which of the two products staff pages show, or the management view across both. */
@Service()
export class ProductContextService {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly router = inject(Router);
  private readonly body = inject(DOCUMENT).body;
  private started = false;

  // Nothing reads these yet; the store's `siteView` says the same.
  readonly activeProduct = signal<Product | null>(null);
  private readonly manageView = signal(false);
  readonly isManageView = this.manageView.asReadonly();

  init(): void {
    if (this.started) return;
    this.started = true;
    const { service } = this.appInfo.config.build;
    if (service === 'cogwick') this.store.defaultTheme = 'cyan';
    this.setFromSlug(service);
    this.router.events.pipe(filter((event) => event instanceof NavigationStart)).subscribe(({ url }) => {
      if (!this.store.isStudent) this.setFromSlug(routeSegments(url)[0] ?? 'qlvo');
    });
  }

  /** @param slug first part of an address without its role area */
  setFromSlug(slug: string): void {
    const { isStudent, isFamily, isTutor, settings } = this.store;
    if (this.body.classList.contains('dv-embedded') || isStudent || isFamily || isTutor) return;
    // A change of product also changes the theme. On the sign-in pages, colour-blind visitors keep theirs.
    if (slug === 'auth' && settings.colourBlind) return;
    if (slug === 'manage') this.applyManage();
    else if (slug === 'qlvo' || slug === 'cogwick') this.applyProduct(slug);
    else this.applyProduct(this.appInfo.config.build.service);
  }

  applyProduct(product: Product): void {
    this.activeProduct.set(product);
    this.manageView.set(false);
    this.store.siteView = product;
  }

  applyManage(): void {
    this.manageView.set(true);
    this.store.siteView = 'dranvel';
  }
}
