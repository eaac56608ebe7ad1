/*
 * Drives the rendered holidays editor through a save that is refused, the removal of the faulty
 * term and the picking of a half-term, with stubs for both APIs, the school service and the
 * message dialog. The steps build on one another: which term the later click opens, and where its
 * holiday is stored, depends on the removal before it.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { OrgService } from '#app/core/domain/org.service';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { MessageService } from '#app/kit/dialogs/message.service';
import { AdminSchoolHolidaysComponent } from './admin-school-holidays.component';

describe('the default terms', () => {
  it('sends no terms while one ends before it begins; a holiday is saved at the place of its term', async () => {
    const [alert, saveSchoolHolidays, setSchoolTerms] = [vi.fn(), vi.fn(), vi.fn(() => of({}))];
    // Index 1 is the faulty term: it begins on 5 March 2021 and ends on 4 January 2021.
    const terms = {
      start: ['01-09-2020', '05-03-2021', '12-04-2021'],
      end: ['18-12-2020', '04-01-2021', '21-07-2021'],
    };
    // A colleague has picked the first half-term meanwhile.
    const stored = { holidayDates: ['26-10-2020', ''], holidayDatesEnd: ['30-10-2020', ''] };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AdminApi, useValue: { defaultTerms: async () => ({ terms, holidays: { start: [], end: [] } }) } },
        { provide: OrgApi, useValue: { setSchoolTerms, schoolHours: () => of(stored) } },
        { provide: OrgService, useValue: { saveSchoolHolidays } },
        { provide: MessageService, useValue: { alert } },
      ],
    });
    const fixture = TestBed.createComponent(AdminSchoolHolidaysComponent);
    const editor = fixture.componentInstance;
    // The elements are looked up afresh for each press, and the wait lets the next press meet the
    // redrawn page.
    const press = async (selector: string, index: number) => {
      fixture.nativeElement.querySelectorAll(selector)[index].click();
      await fixture.whenStable();
    };
    await fixture.whenStable();

    await editor.saveTerms();
    expect([alert.mock.calls.length, setSchoolTerms.mock.calls.length]).toEqual([1, 0]);
    editor.removeTerm(1);
    await editor.saveTerms();
    expect(setSchoolTerms).toHaveBeenCalledWith(0, ['01-09-2020', '12-04-2021'], ['18-12-2020', '21-07-2021']);

    await press('.term', 1);
    // The day before the first cannot be the last.
    for (const day of [20, 19, 23]) await press('[aria-labelledby="term-holiday"] .mat-calendar-body-cell', day - 1);
    // After the removal the April term is at index 1, so its days go there, while index 0 keeps
    // the stored October days. There is one call in all: the 20th only opens the range, the 19th
    // is then below the calendar's minimum, and the 23rd closes the range.
    expect(saveSchoolHolidays.mock.calls).toEqual([[0, ['26-10-2020', '20-04-2021'], ['30-10-2020', '23-04-2021']]]);
  });
});
