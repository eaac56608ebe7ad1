/*
 * Runs the page with the purchases against a service that is started once for all tests here. For
 * each test, openList builds the test module, signs in a manager, fills the store and returns
 * helpers that read a column or click an element. Dialogs, messages and the saving of files are
 * stubs, while the lists and refunds go to the service.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { NoticesService } from '#app/core/display/notices.service';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { NestService } from '#app/core/net/clients/nest.service';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import type { LoginSummary } from '#app/core/session/account/session-records';
import { SessionHost } from '#app/core/session/session-host';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { type Service, startService } from '#local/service';
import { provideCallsTo } from '#testing/local-service-client';
import { ManageAvatarPurchasesComponent } from './manage-avatar-purchases.component';

describe("a school's purchases at the service", { timeout: 60_000 }, () => {
  let service: Service;
  const save = vi.fn();
  beforeAll(async () => (service = await startService({ quiet: true })), 60_000);
  afterAll(() => service.close());

  async function openList(useCogwickApi: boolean) {
    // The stubs answer at once: each dialog closes with the filter for Mila Tarn, and each
    // question is confirmed. A test therefore only has to press the button that opens them.
    TestBed.configureTestingModule({
      imports: [MatIconTestingModule],
      providers: [
        provideCallsTo(service),
        provideRouter([]),
        provideTranslateService(),
        { provide: SessionHost, useValue: {} },
        { provide: IconService, useValue: {} },
        { provide: FileSaverService, useValue: { save } },
        { provide: NoticesService, useValue: { success: vi.fn() } },
        { provide: MessageService, useValue: { success: vi.fn() } },
        { provide: ConfirmationService, useValue: { ask: async () => true } },
        {
          provide: DialogService,
          useValue: { open: () => ({ afterClosed: () => of({ first_name: 'Mila', last_name: 'Tarn' }) }) },
        },
      ],
    });
    const { jwt, user, org } = await TestBed.inject(NestService).post<LoginSummary>(
      'once',
      'auth3/email',
      { email: 'manager@larkhill.example', password: 'Manager1' },
      { includeSummary: true },
    );
    await TestBed.inject(JwtService).saveJwt(jwt!);
    // The token and the organisation must be in place before the component is created, because the
    // purchase requests read the organisation's id from the store without a fallback.
    Object.assign(TestBed.inject(AppStore), { user: { id: user.id }, org: { id: org.id } });

    const fixture = TestBed.createComponent(ManageAvatarPurchasesComponent);
    fixture.componentRef.setInput('useCogwickApi', useCogwickApi);
    await fixture.whenStable();
    const all = (selector: string) => [
      ...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>(selector),
    ];
    return {
      // Angular Material gives each cell a class with the id of its column, so the tests don't
      // depend on the order of the columns.
      column: (id: string) => all(`td.mat-column-${id}`).map((cell) => cell.textContent.trim()),
      press: (selector: string, text = '') => {
        // Without a text, the first element that fits the selector is clicked, as every text
        // includes the empty string. If nothing fits, the click throws and the test fails.
        all(selector)
          .find((element) => element.textContent.includes(text))!
          .click();
        return fixture.whenStable();
      },
    };
  }

  it('lets the server sort and page what is more than a page, and saves all of it', async () => {
    const { column, press } = await openList(false);
    await press('th.mat-column-coins');
    // Read before turning the page, because the next page replaces these rows.
    const first = column('coins').map(Number);
    await press('.mat-mdc-paginator-navigation-next');
    const both = [...first, ...column('coins').map(Number)];
    // A page has a hundred purchases.
    expect(both).toHaveLength(200);
    // The order has to hold across the page break too. If each page were sorted on its own, the
    // second would usually start with lower prices than the first ended with.
    expect(both).toEqual(both.toSorted((one, other) => one - other));

    await press('qlv-csv-button button');
    await vi.waitFor(() => expect(save).toHaveBeenCalled(), 20_000);
    const lines = (await (save.mock.calls[0][0] as Blob).text()).split('\r\n');
    // More lines than the two pages above have rows, so the file can't have been made from the
    // visible list.
    expect(lines.length).toBeGreaterThan(200);
    expect(lines[1]).toMatch(/^\d\d\/\d\d\/\d{4},\S/);
  });

  it.each([false, true])("keeps the filter after a refund (the sibling's parts: %s)", async (useCogwickApi) => {
    const { column, press } = await openList(useCogwickApi);
    await press('button', 'COMMON.filter');
    // Leaves out the first row, whose refund button is the one pressed next. The other rows are
    // what the refund should leave.
    const [, ...others] = column('name');
    await press('td.mat-column-refund button');
    // Polls, because the refund and the renewed list may take longer than the click helper waits.
    await vi.waitFor(() => expect(column('name')).toEqual(others), 20_000);
    // The same filter is applied once more, and the refunded purchase must not come back with it.
    await press('button', 'COMMON.filter');
    expect(column('name')).toEqual(others);
    // Comparing sets allows several rows of the same pupil, yet still fails for an empty list or
    // another first name.
    expect(new Set(column('first_name'))).toEqual(new Set(['Mila']));
  });
});
