/*
 * Renders the class table on a stubbed API and checks that a sorted order holds while a row
 * changes. The save is held open by a promise that the test rejects itself, so the table can be
 * read both while the change is pending and after it has been put back.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it, vi } from 'vitest';
import { NoticesService } from '#app/core/display/notices.service';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { Viru2ClassEnrollmentComponent } from './viru2-class-enrollment.component';

it('leaves a class in its place while its switch is flipped and put back, also in a sorted list', async () => {
  const rows = [
    { id: 1, name: 'Owls', enabled: true },
    { id: 2, name: 'Robins', enabled: false },
    { id: 3, name: 'Wrens', enabled: true },
  ];
  const setBandEnrollment = vi.fn();
  const api = { bandEnrollments: () => Promise.resolve(rows), setBandEnrollment };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideTranslateService(),
      { provide: Viru2Api, useValue: api },
      { provide: NoticesService, useValue: { failure: vi.fn() } },
    ],
  });
  const fixture = TestBed.createComponent(Viru2ClassEnrollmentComponent);
  fixture.componentRef.setInput('viru', { id: 9, accepted: true, status: 'future' });
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const shown = () =>
    [...element.querySelectorAll('td.mat-column-name')].map((cell) => [
      cell.textContent.trim(),
      cell.parentElement!.querySelector('[role=switch]')!.getAttribute('aria-checked'),
    ]);

  // The first click sorts ascending, and off counts as 0 against 1 for on: Robins leads, and Owls
  // and Wrens keep their loaded order.
  element.querySelector<HTMLElement>('th.mat-column-enabled')!.click();
  await fixture.whenStable();
  const sorted = [
    ['Robins', 'false'],
    ['Owls', 'true'],
    ['Wrens', 'true'],
  ];
  expect(shown()).toEqual(sorted);

  // A promise runs its executor at once, so `refuse` already holds the reject function when the
  // switch is clicked.
  let refuse = (_: Error): void => undefined;
  setBandEnrollment.mockReturnValue(new Promise((_, reject) => (refuse = reject)));
  element.querySelector<HTMLElement>('td [role=switch]')!.click();
  await fixture.whenStable();
  // A fresh sort of three enabled classes would give Owls, Robins, Wrens, so Robins in front
  // proves the old order was kept.
  expect(shown()).toEqual([['Robins', 'true'], ...sorted.slice(1)]);
  refuse(new Error('refused'));
  await vi.waitFor(() => expect(shown()).toEqual(sorted));
});
