/*
 * Runs the directive on a page with one tab group inside another, and checks that address and tabs
 * follow each other. `open` starts the router at an address and hands back `selected` and
 * `choose`, which read and click the rendered tabs. The tests share `online`, so one that clears
 * it has to set it again.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatTabsModule } from '@angular/material/tabs';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { NavClickService } from './nav-click.service';
import { NavService } from './nav.service';
import { TabToUrlDirective } from './tab-to-url.directive';

const online = signal(true);

@Component({
  imports: [MatTabsModule, TabToUrlDirective],
  template: `
    <mat-tab-group tabToUrl>
      <mat-tab label="Class Enrolment">one</mat-tab>
      <mat-tab label="Leaderboards">
        <mat-tab-group tabToUrl tabLevel="2" [tabSlugs]="[{ label: 'Past results', slug: 'past' }]">
          <mat-tab label="Now">now</mat-tab>
          <mat-tab label="Past results">past</mat-tab>
        </mat-tab-group>
      </mat-tab>
      @if (online()) {
        <mat-tab label="Charts">charts</mat-tab>
      }
    </mat-tab-group>
  `,
})
class Page {
  readonly online = online;
}

describe('TabToUrlDirective', () => {
  const log = vi.fn();
  const addressBecomes = (address: string) => vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(address));

  async function open(address: string) {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: 'page', component: Page }]),
        { provide: NavClickService, useValue: { log } },
        {
          provide: NavService,
          useValue: { resolveNavParents: () => ({ l1Key: 'header_Online', l2Key: 'Sessions', service: 'qlvo' }) },
        },
      ],
    });
    const harness = await RouterTestingHarness.create(address);
    await harness.fixture.whenStable();
    // Queried anew at each call, since tabs come and go. Both groups are covered, the outer one's
    // headers first, which gives the order in the expected lists.
    const tabs = () => [...harness.routeNativeElement!.querySelectorAll<HTMLElement>('[role=tab]')];
    return {
      selected: () =>
        tabs()
          .filter((tab) => tab.ariaSelected === 'true')
          .map((tab) => tab.textContent?.trim()),
      choose: (label: string) =>
        tabs()
          .find((tab) => tab.textContent?.trim() === label)
          ?.click(),
    };
  }

  it('opens the tabs that the address names, and names those that are chosen', async () => {
    const page = await open('/page?t=leaderboards&t2=past');
    await vi.waitFor(() => expect(page.selected()).toEqual(['Leaderboards', 'Past results']));
    page.choose('Now');
    await addressBecomes('/page?t=leaderboards&t2=now');
    // Only the click is logged: a tab opened from the address is recorded before the group reports
    // its change.
    expect(log).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ key: 'tab:Sessions:now', level: 'tab' }));
    page.choose('Class Enrolment');
    // A choice at page level replaces the whole query, so `t2` goes with the tab it belonged to.
    await addressBecomes('/page?t=class-enrolment');
  });

  it('opens a tab again that was away for a while', async () => {
    const page = await open('/page?t=charts');
    await vi.waitFor(() => expect(page.selected()).toEqual(['Charts']));
    online.set(false);
    await vi.waitFor(() => expect(page.selected()).toContain('Leaderboards'));
    // Material's tabs tell of their change a little later.
    await new Promise((resolve) => setTimeout(resolve));
    // By now the directive has recorded `leaderboards` as its last tab, while the address still
    // says `charts`. If `charts` were still recorded, its return would pass for no change and the
    // tab would stay closed.
    online.set(true);
    await vi.waitFor(() => expect(page.selected()).toEqual(['Charts']));
    page.choose('Class Enrolment');
    await addressBecomes('/page?t=class-enrolment');
  });

  it.each(['/page', '/page?t=nonsense&u=5'])(
    'names the first tab of each group where %s names none',
    async (address) => {
      const page = await open(address);
      // `t2=now` comes although Leaderboards is closed: the inner group exists with the page and
      // merges its own name in, while the outer group's write drops `u`.
      await addressBecomes('/page?t=class-enrolment&t2=now');
      expect(page.selected()).toContain('Class Enrolment');
    },
  );
});
