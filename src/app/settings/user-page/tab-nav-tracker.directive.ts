import { Directive, inject, input, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatTabGroup } from '@angular/material/tabs';
import { LogApi } from '#app/core/net/endpoints/log/log.api';

/** Writes to the activity log when the user opens one of the tabs that are named here. */
@Directive({ selector: 'mat-tab-group[qlvTabNavTracker]' })
export class TabNavTrackerDirective implements OnInit {
  private readonly log = inject(LogApi);
  private readonly tabs = inject(MatTabGroup);

  /** What to log for a tab, by the tab's place from 0. */
  readonly tabEventMap = input<Readonly<Record<number, string>>>({}, { alias: 'qlvTabNavTracker' });
  /** No host passes this or the next yet. */
  readonly logUrl = input<string | null>(null);
  readonly logService = input(1);

  private lastIndex: number | null = null;

  constructor() {
    this.tabs.selectedIndexChange.pipe(takeUntilDestroyed()).subscribe((index) => {
      const name = index !== this.lastIndex && this.tabEventMap()[index];
      if (name) this.log.link(name, this.logUrl(), this.logService()).subscribe({ error: () => undefined });
      this.lastIndex = index;
    });
  }

  ngOnInit(): void {
    this.lastIndex = this.tabs.selectedIndex;
  }
}
