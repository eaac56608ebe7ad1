import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { press, textsOf, typeInto, until } from '../../../testing/signed-in-screen';
import { AdminDaystatComponent } from './admin-daystat.component';

it('tells that the queue is filled, also when the command wrote nothing', async () => {
  const fillDaystatQueue = vi.fn(async () => null);
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [provideTranslateService(), { provide: AdminApi, useValue: { fillDaystatQueue } }],
  });
  document.body.append(TestBed.createComponent(AdminDaystatComponent).nativeElement);
  await until(() => expect(textsOf('.times')).toHaveLength(1));
  typeInto('input[name=orgIds]', '12, 34');
  await press('button', 'Fill Queue');
  await until(() => expect(textsOf('pre')).toEqual(['Command executed successfully.']));
  expect(fillDaystatQueue).toHaveBeenCalledWith(expect.any(Number), expect.any(Number), '12, 34');
});
