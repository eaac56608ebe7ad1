/*
 * Checks on both anti-cheat screens that a retry removes the error message at once, before a new
 * answer has come. One mock serves both API methods: its first call fails and later ones stay
 * pending.
 */
import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { press, textsOf, until } from '#testing/signed-in-screen';
import { AdminAntiCheatDetailComponent } from './admin-anti-cheat-detail.component';
import { AdminAntiCheatComponent } from './admin-anti-cheat.component';
import { AntiCheatApi } from './anti-cheat.api';

// The report needs a user id, as its resource would otherwise stay idle and never fail.
it.each([
  ['list', AdminAntiCheatComponent, []],
  ['report', AdminAntiCheatDetailComponent, [inputBinding('userId', () => 7)]],
])('takes the failure of the %s away while it tries again', async (_, screen, bindings) => {
  const load = vi.fn().mockRejectedValueOnce(new Error('Down'));
  // As this promise never settles, the alert can't have gone because of a result.
  load.mockReturnValue(new Promise(() => undefined));
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: AntiCheatApi, useValue: { recent: load, report: load } }],
  });
  document.body.append(TestBed.createComponent<unknown>(screen, { bindings }).nativeElement);
  await until(() => expect(textsOf('[role=alert]')).toHaveLength(1));
  await press('button');
  await until(() => expect(textsOf('[role=alert]')).toEqual([]));
  // One call from opening the screen, one from the button.
  expect(load).toHaveBeenCalledTimes(2);
});
