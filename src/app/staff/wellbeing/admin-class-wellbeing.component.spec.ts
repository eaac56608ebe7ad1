/*
 * Drives the class wellbeing tab through its rendered text and buttons, with an AdminApi whose
 * answers the test hands out by hand. A request stays pending until the test settles it, so
 * answers can come late, out of order or as failures. The helper object returned by open() visits
 * an organisation, types, presses and answers, and lets the component settle after each of these
 * steps. The list of requests made so far is shared by these helpers, and the tests check it as
 * well as the text.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type {
  ClassWellbeingComparison,
  OrgWellbeingSummary,
  WellbeingGroups,
} from '#app/core/net/endpoints/staff/wellbeing-records';
import { AdminClassWellbeingComponent } from './admin-class-wellbeing.component';

const summary = (name: string, windowDays: number): OrgWellbeingSummary => ({
  kind: 'school',
  windowDays,
  scope: { name, pupilCount: 3 },
  distribution: { medianMinsPerWeek: 1, p25MinsPerWeek: 1, p75MinsPerWeek: 1, activePupils: 1 },
  flags: { heavyUsagePupils: 0, statisticalOutliers: 0, statThresholdMinsPerWeek: 9 },
  studioSharePct: 0,
  byYearGroup: [],
  trend: [],
  detailAvailable: false,
});

const groups = (orgId: number): WellbeingGroups => ({
  orgId,
  classes: [1, 2, 3].map((id) => ({ id, name: `Class ${id}`, pupilCount: 20 })),
  yearGroups: [{ year: 4, label: 'Year 4', pupilCount: 120 }],
  bands: [{ id: 9, name: 'Amber House', pupilCount: 30 }],
  unspecifiedYearPupils: 0,
});

function open() {
  const calls: { about: string; resolve(value: unknown): void; reject(error: unknown): void }[] = [];
  // Notes the request under a short text such as "summary 101 90" and keeps the handles of its
  // promise, so that answer() can settle it later.
  const asked = (about: string) =>
    new Promise<never>((resolve, reject) =>
      calls.push({ about, resolve: resolve as (value: unknown) => void, reject }),
    );
  const api = {
    getWellbeingGroups: (id: number) => asked(`groups ${id}`),
    getOrgWellbeing: (id: number, days: number) => asked(`summary ${id} ${days}`),
    getClassesWellbeing: (selection: object, days: number) => asked(`compare ${JSON.stringify(selection)} ${days}`),
    // Never settles and isn't noted in the list, so it doesn't count among the requests that the
    // tests check.
    getOrgControls: () => new Promise(() => undefined),
  };
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [provideTranslateService(), { provide: AdminApi, useValue: api }],
  });
  const fixture = TestBed.createComponent(AdminClassWellbeingComponent);
  const element = fixture.nativeElement as HTMLElement;
  const settle = async () => {
    // One turn isn't enough: a tick starts the loaders, a settled promise needs a microtask to
    // reach the resource, and what it brings needs another tick to be drawn.
    for (let turn = 0; turn < 5; turn++) {
      TestBed.tick();
      await Promise.resolve();
    }
  };
  return {
    settle,
    text: () => element.textContent.replace(/\s+/g, ' '),
    async visit(orgId: number | null) {
      fixture.componentRef.setInput('initialOrgId', orgId);
      await settle();
    },
    async type(text: string) {
      const box = element.querySelector('input')!;
      box.value = text;
      box.dispatchEvent(new Event('input'));
      await settle();
    },
    async press(name: string) {
      const buttons = [...element.querySelectorAll<HTMLElement>('button, mat-checkbox input')];
      // The input of a Material checkbox has no text of its own, so the name is looked for in the
      // whole mat-checkbox around it.
      const named = buttons.find((button) => (button.closest('mat-checkbox') ?? button).textContent.includes(name));
      named!.click();
      await settle();
    },
    /** Answers the latest call of this kind, or lets it fail. */
    async answer(about: string, value: unknown, failed = false) {
      // The beginning of the text is enough, so "summary 101" finds "summary 101 90". Of several
      // that match, the latest is settled and the earlier ones stay pending.
      const call = calls.findLast((made) => made.about.startsWith(about))!;
      if (failed) call.reject(value);
      else call.resolve(value);
      await settle();
    },
    asked: () => calls.map(({ about }) => about),
  };
}

it('shows what belongs to the organisation last asked for, whatever is typed meanwhile', async () => {
  const tab = open();
  await tab.visit(101);
  // Typing changes the box but not the organisation asked for, so the answers for 101 must still
  // be shown.
  await tab.type('102');
  await tab.answer('summary 101', summary('Larkhill', 90));
  expect(tab.text()).not.toContain('Larkhill');
  await tab.answer('groups 101', groups(101));
  expect(tab.text()).toContain('Larkhill');
  expect(tab.text()).not.toMatch(/Loading(\.| summary)/);

  await tab.press('30 days');
  expect(tab.asked().at(-1)).toBe('summary 101 30');
  expect(tab.text()).toContain('Larkhill');

  // Now 102 from the box is asked for. The period stays at 30 days, so the request is "summary 102
  // 30".
  await tab.press('Load groups');
  expect(tab.text()).not.toContain('Larkhill');
  // This answer comes after its request was replaced. It must not end the loading of the summary
  // for 102.
  await tab.answer('summary 101 30', summary('Larkhill', 30));
  await tab.answer('groups 102', groups(102));
  expect(tab.text()).toContain('Loading summary…');
  await tab.answer('summary 102 30', new Error('down'), true);
  expect(tab.text()).toContain('Failed to load org summary (unknown org?)');
  expect(tab.text()).toContain('Pick up to 4 groups');

  await tab.type('-3');
  await tab.press('Load groups');
  expect(tab.text()).toContain('Enter a valid organisation id');
  // An empty address keeps the organisation on the screen. The five requests are groups and
  // summary for 101, its summary for 30 days, then groups and summary for 102; neither -3 nor this
  // visit adds one.
  await tab.visit(null);
  expect(tab.asked()).toHaveLength(5);
});

it('compares up to four groups, and names one that is too large', async () => {
  const tab = open();
  await tab.visit(101);
  await tab.answer('groups', groups(101));
  await tab.answer('summary', summary('Larkhill', 90));
  // The fifth press, on Class 3, comes when four are ticked and has no effect, so 3 is missing
  // from the request below.
  for (const name of ['Class 2', 'Year 4', 'Class 1', 'Amber House', 'Class 3']) await tab.press(name);
  expect(tab.text()).toContain('Limit reached');
  await tab.press('Compare');
  expect(tab.asked().at(-1)).toBe('compare {"bands":[2,1,9],"yearGroups":["101:4"]} 90');
  const refusal = { code: 'GROUP_TOO_LARGE', ref: 'year:101:4', pupilCount: 120, maxPupils: 100 };
  // The name and message make this look like an error, so the resource passes it on as it is.
  // Other values would be wrapped, and the refusal would no longer be found under "error".
  await tab.answer('compare', { name: 'HttpErrorResponse', message: '422', error: refusal }, true);
  expect(tab.text()).toContain('Year 4 has 120 pupils - over the 100 class-view limit');

  await tab.press('Year 4');
  await tab.press('Compare');
  // Ticking another group while the comparison loads drops that comparison, so the answer below
  // comes too late and no loading text may remain.
  await tab.press('Class 3');
  const answer: ClassWellbeingComparison = { windowDays: 90, groups: [] };
  await tab.answer('compare', answer);
  expect(tab.text()).not.toMatch(/Comparing|Loading class/);

  await tab.press('Compare');
  await tab.answer('compare', answer);
  await tab.press('Compare');
  // Unticking drops the second comparison while it loads. The earlier one is still kept, and for
  // that reason the change of period below asks again, with the groups ticked now.
  await tab.press('Class 3');
  await tab.press('30 days');
  expect(tab.asked().at(-1)).toBe('compare {"bands":[2,1,9],"yearGroups":[]} 30');
});
