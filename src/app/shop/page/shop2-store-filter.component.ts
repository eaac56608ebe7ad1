import {
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  type OnChanges,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { ShopHomeTab, ShopTab } from '#app/shop/page/shop-tabs';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { ShopCategory, ShopSubCategory } from '#app/shop/data/shop-records';
import { Shop2Service } from '#app/shop/data/shop2.service';
import { Shop2Store } from '#app/shop/data/shop2.store';

const homeTab = (sub: string, icon: string): ShopSubCategory => ({ id: ShopHomeTab.Home, sub, icon, shop: true });

/** Two rows of tabs. The first has the categories, the second the parts of the chosen category. */
@Component({
  selector: 'qlv-shop2-store-filter',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    <div class="categories">
      @for (category of shownCategories(); track category.id) {
        <button
          type="button"
          [attr.aria-label]="'SHOP.selectCategory' | translate: { category: category.id }"
          [attr.aria-pressed]="category.id === selectedCategory()?.id"
          (click)="selectCategory(category)"
        >
          <dv-icon [svgIcon]="category.icon" />
        </button>
      }
    </div>
    <div class="sub-categories scroll-x">
      @for (tab of selectedCategory()?.subCategories; track tab.sub) {
        <button
          type="button"
          [attr.aria-label]="'SHOP.selectSubcategory' | translate: { category: tab.sub }"
          [attr.aria-pressed]="tab.sub === selectedSubCategory()?.sub"
          (click)="selectSubCategory(tab)"
        >
          <dv-icon [svgIcon]="tab.icon" />
        </button>
      }
    </div>
  `,
  styleUrl: './shop2-store-filter.component.scss',
  host: { class: 'bg-9' },
})
export class Shop2StoreFilterComponent implements OnChanges, OnInit {
  private readonly destroyRef = inject(DestroyRef);
  private readonly pendingTab$ = inject(Shop2Store).pendingTab$;
  private readonly store = inject(AppStore);

  readonly categories = input.required<readonly ShopCategory[]>();

  /** Tells the chosen tab, even if it is the same one again. */
  readonly categoryChange = output<ShopSubCategory>();

  private readonly homeCategory: ShopCategory = {
    id: ShopHomeTab.Home,
    icon: 'home',
    shop: true,
    subCategories: [
      homeTab(ShopTab.Overview, 'credit-card'),
      ...inject(Shop2Service).enabledGroups.map(({ key, icon }) => homeTab(key, icon)),
      homeTab(ShopTab.Collections, 'vorler'),
      homeTab(ShopTab.Wardrobe, 'outfits'),
    ],
  };
  protected readonly shownCategories = computed(() =>
    this.store.settings.declutter ? this.categories() : [this.homeCategory, ...this.categories()],
  );
  protected readonly selectedCategory = signal<ShopCategory | undefined>(undefined);
  protected readonly selectedSubCategory = signal<ShopSubCategory | undefined>(undefined);

  /** The categories are loaded anew after each purchase. The chosen tab stays, and so does the place on the page. */
  ngOnChanges(): void {
    const chosen = this.selectedCategory();
    if (!chosen || chosen === this.homeCategory) return;
    const category = this.categories().find(({ id }) => id === chosen.id);
    if (!category) return this.start();
    if (category.subCategories.some(({ sub }) => sub === this.selectedSubCategory()?.sub))
      this.selectedCategory.set(category);
    else this.selectCategory(category);
  }

  ngOnInit(): void {
    this.start();
    this.pendingTab$.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((wanted) => {
      if (wanted === null) return;
      const tab = this.homeCategory.subCategories.find(({ sub }) => sub === wanted);
      if (tab) this.selectCategory(this.homeCategory, tab);
      this.pendingTab$.next(null);
    });
  }

  selectCategory(category: ShopCategory, tab = category.subCategories.at(0)): void {
    this.selectedCategory.set(category);
    if (tab) this.selectSubCategory(tab);
  }

  selectSubCategory(tab: ShopSubCategory): void {
    this.selectedSubCategory.set(tab);
    this.categoryChange.emit(tab);
  }

  home(): void {
    const tab = this.selectedSubCategory();
    this.selectCategory(this.homeCategory, tab?.id === ShopHomeTab.Home ? tab : undefined);
  }

  selectFirstAvailableCategory(): void {
    const first = this.shownCategories().at(0);
    if (first) this.selectCategory(first);
  }

  private start(): void {
    if (this.store.settings.declutter) this.selectFirstAvailableCategory();
    else this.home();
  }
}
