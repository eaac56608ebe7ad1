/*
 * Drives the real select through its Material harness, with a fake time service and French as the
 * language.
 */
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { TestBed } from '@angular/core/testing';
import { MatSelectHarness } from '@angular/material/select/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { TimeApi } from '#app/core/net/endpoints/time.api';
import { TimezoneComponent } from './timezone.component';

it('offers the zones in the user’s language, and those without a text as the service names them', async () => {
  // One zone for each case: the first is left out of the choice, the second has a translation, and
  // the third has none.
  const zones = [
    { value: 'Etc/GMT', text: '(UTC) Coordinated Universal Time' },
    { value: 'Europe/Moscow', text: '(UTC+03:00) Moscow, St. Petersburg' },
    { value: 'Pacific/Marquesas', text: '(UTC-09:30) Marquesas' },
  ];
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService({ lang: 'fr' }),
      { provide: TimeApi, useValue: { timezones: async () => zones } },
    ],
  });
  // The key has a dot of its own, in “St. Petersburg”, though dots also separate the levels of a
  // translation key. The lookup has to find it all the same.
  const timezones = { [zones[1].text]: '(UTC+03:00) Moscou, Saint-Pétersbourg' };
  TestBed.inject(TranslateService).setTranslation('fr', { timezones });
  const fixture = TestBed.createComponent(TimezoneComponent);
  fixture.componentRef.setInput('timezone', 'Europe/Moscow');
  const chosen = vi.fn();
  fixture.componentInstance.timezoneChanged.subscribe(chosen);

  // The harness waits until the fixture is stable, so the zones are loaded by the time the select
  // is looked for.
  const select = await TestbedHarnessEnvironment.loader(fixture).getHarness(MatSelectHarness);
  expect(await select.getValueText()).toBe('(UTC+03:00) Moscou, Saint-Pétersbourg');
  await select.open();
  expect(await Promise.all((await select.getOptions()).map((option) => option.getText()))).toEqual([
    '(UTC+03:00) Moscou, Saint-Pétersbourg',
    '(UTC-09:30) Marquesas',
  ]);
  await select.clickOptions({ text: '(UTC-09:30) Marquesas' });
  // Choosing Marquesas also deselects Moscow, and the select reports both changes. Exactly one
  // call shows that only the user's own choice is passed on, as the whole record.
  expect(chosen).toHaveBeenCalledExactlyOnceWith(zones[2]);
});
