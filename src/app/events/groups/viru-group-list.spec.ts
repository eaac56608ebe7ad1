/*
 * Checks that a slow first answer doesn't replace a newer one. The fake service leaves each
 * request open until the test answers it, so the test can answer them in reverse order.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AppStore } from '#app/core/state/app.store';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { textsOf, until } from '#testing/signed-in-screen';
import { ViruGroupListComponent } from './viru-group-list.component';

it('a group that is saved before the first list has come is in the list', async () => {
  const answers: ((names: string[]) => void)[] = [];
  // Each call adds one entry, so `answers[0]` belongs to the first load and `answers[1]` to the
  // refresh. The position of a name serves as its id.
  const groupList = () =>
    new Promise((resolve) =>
      answers.push((names) => resolve(names.map((name, id) => ({ id, name, ownerOrgName: '', orgs: [] })))),
    );
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: AppStore, useValue: { user: { id: 1 }, org: { id: 2, name: 'Larkhill' } } },
      { provide: IconService, useValue: {} },
      { provide: Viru2Api, useValue: { groupList } },
    ],
  });
  const fixture = TestBed.createComponent(ViruGroupListComponent);
  document.body.append(fixture.nativeElement);
  await until(() => expect(answers).toHaveLength(1));
  // Not awaited, since its request is answered only further down.
  void fixture.componentInstance.refreshGroups();
  await until(() => expect(answers).toHaveLength(2));
  // The newer request is answered first. The older answer, which lacks 'New', then comes too late
  // to count.
  answers[1](['Old', 'New']);
  answers[0](['Old']);
  await until(() => expect(textsOf('h2')).toEqual(['Old', 'New']));
});
