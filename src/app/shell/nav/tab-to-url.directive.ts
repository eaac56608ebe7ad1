import {
  afterNextRender,
  ApplicationRef,
  ChangeDetectorRef,
  DestroyRef,
  Directive,
  inject,
  input,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatTabGroup } from '@angular/material/tabs';
import { ActivatedRoute, Router } from '@angular/router';
import { combineLatest, startWith } from 'rxjs';
import { NavClickService } from './nav-click.service';
import { NavService } from './nav.service';
import { kebabifyLabel, type TabSlug } from './tab-slugs';

/** Keeps the chosen tab in the address, so that a reload, a shared link and the back button find it again. */
// eslint-disable-next-line @angular-eslint/directive-selector -- the name that pages already use
@Directive({ selector: 'mat-tab-group[tabToUrl]' })
export class TabToUrlDirective {
  /** 1 for the page's own tabs, 2 for tabs inside a tab, and so on. */
  readonly tabLevel = input<number | string>(1);
  /** Words for tabs that are not to be named after their labels. */
  readonly tabSlugs = input<readonly TabSlug[]>([]);

  private readonly app = inject(ApplicationRef);
  private readonly clicks = inject(NavClickService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly nav = inject(NavService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly tabs = inject(MatTabGroup);
  private readonly view = inject(ChangeDetectorRef);
  private lastActivatedTab?: string;

  constructor() {
    this.tabs.animationDuration = '0';
    afterNextRender(() => this.follow());
  }

  private get parameter(): string {
    const level = Number(this.tabLevel());
    return level === 1 ? 't' : `t${level}`;
  }

  private follow(): void {
    // `_tabs` are this group's own, without those of groups inside a tab.
    let shown = this.tabs._tabs.get(this.tabs.selectedIndex ?? 0);
    this.tabs.selectedTabChange.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(({ tab }) => {
      const wasTakenAway = shown && !this.tabs._tabs.toArray().includes(shown);
      shown = tab;
      const slug = kebabifyLabel(tab?.textLabel ?? '', this.tabSlugs());
      if (slug === this.lastActivatedTab) return;
      if (wasTakenAway) {
        // A tab may go for a while, as without a connection. The address still names it, and opens it when it is back.
        this.lastActivatedTab = slug;
        return;
      }
      this.log(slug);
      this.activate(slug);
    });
    // The tab that the address names may appear only with what the page loads.
    combineLatest([this.route.queryParamMap, this.tabs._tabs.changes.pipe(startWith(null))])
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(([query]) => this.select(query.get(this.parameter)));
    // Tabs inside a tab wait for those of the page: both write the address.
    const delay = Number(this.tabLevel()) === 1 ? 0 : 10;
    setTimeout(() => void this.nameShownTab(), delay);
  }

  /**
   * Writes the shown tab into the address, unless that names one already. A name that still fits no tab once the page
   * has loaded gives way.
   */
  private async nameShownTab(): Promise<void> {
    if (this.route.snapshot.queryParamMap.get(this.parameter)) await this.app.whenStable();
    if (this.lastActivatedTab !== undefined || this.destroyRef.destroyed) return;
    this.activate(this.slugs()[this.tabs.selectedIndex ?? 0] ?? '');
  }

  private slugs(): string[] {
    return this.tabs._tabs.map((tab) => kebabifyLabel(tab.textLabel, this.tabSlugs()));
  }

  /** @param named a tab's slug or title, in any case */
  private select(named: string | null): void {
    if (!named) return;
    const slugs = this.slugs();
    const index = slugs.findIndex((slug) => slug.toLowerCase() === kebabifyLabel(named));
    if (index < 0 || slugs[index] === this.lastActivatedTab) return;
    this.lastActivatedTab = slugs[index];
    this.tabs.selectedIndex = index;
    this.view.markForCheck();
  }

  private activate(slug: string): void {
    this.lastActivatedTab = slug;
    void this.router.navigate([], {
      relativeTo: this.route,
      queryParams: { [this.parameter]: slug || null },
      // Another tab of the page drops the other parameters: they belonged to the tab before.
      queryParamsHandling: this.parameter === 't' ? 'replace' : 'merge',
      replaceUrl: true,
    });
  }

  private log(slug: string): void {
    const parents = this.nav.resolveNavParents(this.router.url);
    if (!parents || !slug) return;
    const { l1Key, l2Key, service } = parents;
    const key = `tab:${l2Key}:${slug}`;
    this.clicks.log({ level: 'tab', surface: 'page_tabs', service, key, parentKey: l2Key, grandparentKey: l1Key });
  }
}
