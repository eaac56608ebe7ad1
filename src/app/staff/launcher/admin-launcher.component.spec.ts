/*
 * Tests the staff's launcher through the page, with a fake service for the features. The first
 * test covers when the button shows and that hiding it closes what was open. The second follows
 * the debug panel through clicks, a failed load, the wait for an answer and an empty list.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { FeatureApi } from '#app/core/net/endpoints/feature.api';
import { AppStore } from '#app/core/state/app.store';
import { AdminLauncherComponent } from './admin-launcher.component';

const feature = (featureKey: string, name: string) => ({
  featureKey,
  name,
  enabledForUser: true,
  source: 'saved',
  dbRow: null,
  ruleResult: null,
  rolloutIds: [],
});
const debugAll = vi.fn();

async function launcher() {
  // The mock is shared by the tests, so answers set by an earlier one have to go first.
  debugAll.mockReset().mockResolvedValue({
    orgId: 1,
    userId: 2,
    features: [feature('leavers', 'Leavers'), feature('naplan', 'naplan')],
    facts: {},
  });
  TestBed.configureTestingModule({
    providers: [
      { provide: FeatureApi, useValue: { debugAll } },
      { provide: MatIconRegistry, useClass: FakeMatIconRegistry },
    ],
  });
  const store = TestBed.inject(AppStore);
  const fixture = TestBed.createComponent(AdminLauncherComponent);
  const element: HTMLElement = fixture.nativeElement;
  // The launcher listens for clicks on the document, and they reach it just when the element is
  // attached there.
  document.body.append(element);
  const press = async (target: HTMLElement | null) => {
    target!.click();
    await fixture.whenStable();
  };
  const find = (selector: string) => element.querySelector<HTMLElement>(selector);
  // Gives the selectors that are found, in this fixed order, so one comparison tells both what is
  // shown and what isn't.
  const shown = () => ['.launcher', '.menu', 'qlv-feature-debug-panel'].filter(find);
  await fixture.whenStable();
  return { fixture, store, press, find, shown };
}

it('shows only to staff whose override is on, and comes back closed', async () => {
  const { fixture, store, press, find, shown } = await launcher();
  store.adminOverride = true;
  await fixture.whenStable();
  // The override alone isn't enough: `isAdmin` is still false here.
  expect(shown()).toEqual([]);
  store.isAdmin = true;
  await fixture.whenStable();
  await press(find('.launcher'));
  expect(shown()).toEqual(['.launcher', '.menu']);
  // Hiding has to close the menu for good. Were it merely not drawn, it would be back as soon as
  // the override is on again.
  store.adminOverride = false;
  await fixture.whenStable();
  store.adminOverride = true;
  await fixture.whenStable();
  expect(shown()).toEqual(['.launcher']);
});

it('keeps a tool open for clicks inside it, and closes it for any other', async () => {
  const { fixture, store, press, find, shown } = await launcher();
  Object.assign(store, { adminOverride: true, isAdmin: true });
  await fixture.whenStable();
  const openTool = async () => {
    await press(find('.launcher'));
    await press(find('[role=menuitem]'));
  };
  await openTool();
  await press(find('.head'));
  expect(shown()).toEqual(['.launcher', 'qlv-feature-debug-panel']);
  expect(find('dl')?.textContent).toContain('No');
  // The second feature has the same key and name, so it is written once.
  expect([...document.querySelectorAll('.head span:first-child')].map((head) => head.textContent?.trim())).toEqual([
    'leavers — Leavers',
    'naplan',
  ]);
  // With a tool open, the button closes it and doesn't open the menu.
  await press(find('.launcher'));
  expect(shown()).toEqual(['.launcher']);

  // Opening the tool again creates a new panel, which asks the service afresh and so meets this
  // failure.
  debugAll.mockRejectedValue({ status: 404, error: { message: 'No such account' } });
  await openTool();
  expect(find('[role=alert]')?.textContent).toBe('No such account');
  let answer!: (state: object) => void;
  debugAll.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  // `press` would wait until the app is stable, which it isn't before the answer comes. A plain
  // click and one round of change detection show the waiting state.
  find('.dv-text-link')!.click();
  fixture.detectChanges();
  expect([find('[role=alert]'), find('[role=status]')?.textContent]).toEqual([null, 'Loading…']);
  answer({ orgId: 1, userId: 2, features: [], facts: {} });
  await fixture.whenStable();
  expect(find('.body')?.textContent).toContain("Nothing's enabled for this account");
  await press(document.body);
  expect(shown()).toEqual(['.launcher']);
});
