import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { press, textsOf, typeInto, until } from '#testing/signed-in-screen';
import { AdminDaystatComponent } from './admin-daystat.component';

it.each([
  ['that the queue is filled, also when the command wrote nothing', 'pre', 'Command executed successfully.'],
  ['of a failure that says nothing itself', '[role=alert]', 'Failed to fill daystat queue'],
])('tells %s', async (_, place, text) => {
  // The rejected object is empty, so it carries no message and the form's fallback text must
  // appear.
  const fillDaystatQueue = vi.fn(async () => (place === 'pre' ? null : Promise.reject({})));
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [provideTranslateService(), { provide: AdminApi, useValue: { fillDaystatQueue } }],
  });
  document.body.append(TestBed.createComponent(AdminDaystatComponent).nativeElement);
  // The box exists only once the form has rendered, so typing waits for it.
  await until(() => expect(textsOf('.times')).toHaveLength(1));
  typeInto('input[name=orgIds]', '12, 34');
  await press('button', 'Fill Queue');
  await until(() => expect(textsOf(place)).toEqual([text]));
  // The ids arrive as typed, including the space.
  expect(fillDaystatQueue).toHaveBeenCalledWith(expect.any(Number), expect.any(Number), '12, 34');
});
