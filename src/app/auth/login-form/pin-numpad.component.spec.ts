/*
 * Presses the digits of the keypad and one ordinary button while the reporting client sends to a
 * stubbed fetch, then searches the recorded requests for anything that would give away a PIN or a
 * name.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { startReporting } from '#app/core/platform/reporting-client';
import { PinNumpadComponent } from './pin-numpad.component';

it('reports that something was pressed, but no PIN and no name', async () => {
  const sent = vi.fn(async (_address: unknown, _request?: { body?: unknown }) => new Response('{}'));
  vi.stubGlobal('fetch', sent);
  const settings = { endpoint: `https://${'0'.repeat(32)}@reports.example/21`, release: 'r', environment: 'test' };
  const client = startReporting({ ...settings, replay: false, traced: [] });
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const { nativeElement } = TestBed.createComponent(PinNumpadComponent) as { nativeElement: HTMLElement };
  const other = Object.assign(document.createElement('button'), { id: 'next', title: 'Log in as Juno' });
  document.body.append(nativeElement, other);
  TestBed.tick();

  // Number turns the label 0 into a falsy 0 and a word into NaN, so just the keys 1 to 9 remain.
  const keys = [...nativeElement.querySelectorAll('button')].filter(({ ariaLabel }) => Number(ariaLabel));
  for (const button of [...keys, other]) button.click();
  client.captureMessage('Look at the steps');
  await vi.waitFor(() => expect(sent).toHaveBeenCalled());
  const reports = JSON.stringify(sent.mock.calls);
  expect(keys).toHaveLength(9);
  // This shows that clicks are recorded at all; without it the two checks below would also pass on
  // a report with no steps.
  expect(reports).toContain('button#next');
  // The reports would name a key by its label, which is its digit, and a person's button by the name.
  expect(reports).not.toContain('aria-label');
  expect(reports).not.toContain('Juno');
  vi.unstubAllGlobals();
});
