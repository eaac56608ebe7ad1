/*
 * Plays through saves that finish after the page has moved on to another pupil, once with success
 * and once with failure. The fake service reads from a shared table that the test changes midway,
 * and its update call stays pending until the test settles it by hand. That fixes the order: save,
 * switch pupil, then answer.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import type { AdminUserSummary } from '#app/core/net/endpoints/staff/admin-records';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { AdminUserEditComponent } from './admin-user-edit.component';

const people: Record<number, AdminUserSummary> = {
  1: { username: 'ann', firstName: 'Ann', lastName: null, wondeId: 'W1' },
  2: { username: 'ben', firstName: 'Ben', lastName: 'Oak', wondeId: null },
};

it('never shows what was saved for one pupil as that of another', async () => {
  // Holds the resolver of the latest update call. Handing it a rejected promise makes that call
  // fail.
  let answer!: (summary: AdminUserSummary | Promise<never>) => void;
  const updateAdminUserBasic = vi.fn(() => new Promise<AdminUserSummary>((resolve) => (answer = resolve)));
  const notices = { failure: vi.fn() };
  const api = { getAdminUserSummary: async (id: number) => people[id], updateAdminUserBasic };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: AdminApi, useValue: api },
      { provide: NoticesService, useValue: notices },
    ],
  });
  const fixture = TestBed.createComponent(AdminUserEditComponent);
  const show = async (id: number) => {
    fixture.componentRef.setInput('userId', id);
    await fixture.whenStable();
  };
  // Queried anew at each call, in page order: first name, last name, Wonde id.
  const fields = () => [...(fixture.nativeElement as HTMLElement).querySelectorAll('input')];
  // No translations are loaded, so buttons show their keys and are found by a part of them.
  const button = (name: string) =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')].find((one) =>
      one.textContent.includes(name),
    )!;
  const type = async (place: number, text: string) => {
    fields()[place].value = text;
    fields()[place].dispatchEvent(new Event('input'));
    await fixture.whenStable();
  };

  await show(1);
  expect(fields().map(({ value }) => value)).toEqual(['Ann', '', 'W1']);
  // Trimmed, this equals the saved id, so it doesn't count as a change.
  await type(2, ' W1 ');
  expect([button('saveName').disabled, button('wondeReplace').disabled]).toEqual([true, true]);
  await type(0, 'Anna ');
  // A colleague has saved the other name meanwhile.
  people[1] = { ...people[1], lastName: 'Ash' };
  button('saveName').click();
  // The first name goes out trimmed. The last name wasn't touched, so the colleague's "Ash" is
  // sent rather than the empty name loaded earlier.
  const isSent = () => expect(updateAdminUserBasic).toHaveBeenCalledWith(1, { firstName: 'Anna', lastName: 'Ash' });
  await vi.waitFor(isSent);

  // The save for pupil 1 is still pending here. Its answer must not fill the fields of pupil 2.
  await show(2);
  answer({ ...people[1], firstName: 'Anna' });
  await fixture.whenStable();
  expect(fields().map(({ value }) => value)).toEqual(['Ben', 'Oak', '']);
  expect([button('wondeSet').disabled, button('wondeRemove').disabled]).toEqual([true, true]);

  await type(0, 'Benjamin');
  button('saveName').click();
  // The second call must have begun before the test answers; until then the resolver is still that
  // of the first, settled call.
  await vi.waitFor(() => expect(updateAdminUserBasic).toHaveBeenCalledTimes(2));
  await show(1);
  answer(Promise.reject(new Error('No connection')));
  await vi.waitFor(() => expect(notices.failure).toHaveBeenCalledTimes(1));
  // The failure belongs to pupil 2, so it goes to a notice and not beside pupil 1, who is open
  // now.
  expect(fixture.nativeElement.textContent).not.toContain('No connection');
});
