/*
 * Runs the school panel and the trust panel against a fake AdminApi and checks what they fetch and
 * what they show. Each test calls open to build a panel, then changes inputs or presses buttons
 * through the returned helpers, which wait until the panel has caught up. The summaries carry
 * their window in the scope's name, so the visible text tells which answer is on screen.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { OrgWellbeingSummary, SchoolPupilUsage } from '#app/core/net/endpoints/staff/wellbeing-records';
import { AdminOrgWellbeingComponent } from './admin-org-wellbeing.component';
import { AdminTrustWellbeingComponent } from './admin-trust-wellbeing.component';

/**
 * The cast lets the row leave out fields that these tests don't read. The userId ends up in the
 * first name, so pupil 3 is found in the table as P3.
 */
const pupil = (userId: number, heavyTotalDays: number, lateNightGames: number) =>
  ({
    userId,
    firstName: `P${userId}`,
    lastName: '',
    username: 'p',
    heavyTotalDays,
    lateNightGames,
  }) as SchoolPupilUsage;

/**
 * The kind decides the shape: a school gets perPupil rows with detailAvailable, a trust gets a
 * list of schools instead.
 */
const summary = (kind: 'school' | 'trust', windowDays: number): OrgWellbeingSummary => ({
  kind,
  windowDays,
  scope: { name: `In ${windowDays} days`, pupilCount: 3, schoolCount: 1 },
  distribution: { medianMinsPerWeek: 1, p25MinsPerWeek: 1, p75MinsPerWeek: 1, activePupils: 1 },
  flags: { heavyUsagePupils: 2, statisticalOutliers: 0, statThresholdMinsPerWeek: 9 },
  studioSharePct: 0,
  byYearGroup: [],
  trend: [],
  ...(kind === 'school'
    ? { detailAvailable: true, perPupil: [pupil(1, 1, 0), pupil(2, 0, 5), pupil(3, 4, 1), pupil(4, 1, 0)] }
    : { schools: [{ orgId: 7, name: 'Harbour', pupils: 3, medianMinsPerWeek: 1, heavyUsagePupils: 0 }] }),
});

function open(
  panel: typeof AdminOrgWellbeingComponent | typeof AdminTrustWellbeingComponent,
  kind: 'school' | 'trust',
) {
  // A stub on the prototype lets a panel scroll to an element without a real layout.
  Element.prototype.scrollIntoView = vi.fn();
  const getOrgWellbeing = vi.fn(async (_: number, days: number) => summary(kind, days));
  // The promise of getOrgControls never settles, so whatever waits for it stays pending and can't
  // affect these tests.
  const api = { getOrgWellbeing, getOrgControls: () => new Promise(() => undefined) };
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [provideRouter([]), provideTranslateService(), { provide: AdminApi, useValue: api }],
  });
  const fixture = TestBed.createComponent<object>(panel);
  const element = fixture.nativeElement as HTMLElement;
  const settle = async () => {
    // Each turn runs change detection and then lets one round of microtasks finish. Several are
    // needed because a new input starts a load, its promise resolves later, and the result must
    // then be rendered.
    for (let turn = 0; turn < 8; turn++) {
      TestBed.tick();
      await Promise.resolve();
    }
  };
  return {
    getOrgWellbeing,
    element,
    text: () => element.textContent.replace(/\s+/g, ' '),
    async set(inputs: object) {
      for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
      await settle();
    },
    async press(name: string) {
      // Takes the first button whose text contains the name, so a part of the caption is enough.
      // If there is none, the click throws and the test fails here.
      [...element.querySelectorAll('button')].find(({ textContent }) => textContent.includes(name))!.click();
      await settle();
    },
  };
}

it.each([['school', AdminOrgWellbeingComponent] as const, ['trust', AdminTrustWellbeingComponent] as const])(
  'a %s panel loads by itself, and shows what it is given without a call',
  async (kind, component) => {
    const panel = open(component, kind);
    await panel.set({ orgId: 0 });
    // An orgId of 0 counts as no organisation, so nothing may be fetched yet.
    expect(panel.getOrgWellbeing).not.toHaveBeenCalled();
    await panel.set({ orgId: 5 });
    await panel.press('30 days');
    expect(panel.getOrgWellbeing.mock.calls).toEqual([
      [5, 90],
      [5, 30],
    ]);
    expect(panel.text()).toContain('In 30 days');

    // Only the next call fails. The press of 60 days uses it up, so the retry gets the normal
    // summary.
    panel.getOrgWellbeing.mockRejectedValueOnce(new Error('down'));
    await panel.press('60 days');
    expect(panel.text()).toContain(`Failed to load ${kind} wellbeing data (unknown org?)`);
    expect(panel.text()).not.toContain('In 30 days');
    await panel.press('Try again');
    expect(panel.text()).toContain('In 60 days');

    await panel.set({ initialData: summary(kind, 90) });
    expect(panel.text()).toContain('In 90 days');
    expect(panel.text()).not.toContain('60 days');
    // The four calls are 90 days, 30 days, the failed 60 days and its retry. Setting initialData
    // adds none.
    expect(panel.getOrgWellbeing).toHaveBeenCalledTimes(4);

    // A summary of the other kind must not be shown, even though it was handed in directly.
    await panel.set({ initialData: summary(kind === 'school' ? 'trust' : 'school', 30) });
    expect(panel.text()).not.toContain('In 30 days');
  },
);

it('lists the pupils behind a figure, the most striking first', async () => {
  const panel = open(AdminOrgWellbeingComponent, 'school');
  await panel.set({ orgId: 5, initialData: summary('school', 90) });
  const names = () => [...panel.element.querySelectorAll('td a')].map((link) => link.textContent.trim().slice(0, 2));
  expect(names()).toEqual([]);
  await panel.press('Heavy-usage pupils');
  // Heavy days are 1, 0, 4 and 1 for P1 to P4. P2 drops out at 0, P3 leads with 4, and the tie
  // between P1 and P4 keeps their given order.
  expect(names()).toEqual(['P3', 'P1', 'P4']);
  await panel.press('Late-night pupils');
  expect(names()).toEqual(['P2', 'P3']);
  await panel.press('Show all pupils');
  // All pupils return, but still ordered by the last flag: late-night games are 5 for P2, 1 for P3
  // and 0 for both others.
  expect(names()).toEqual(['P2', 'P3', 'P1', 'P4']);
});
