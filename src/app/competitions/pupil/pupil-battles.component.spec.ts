/*
 * Mounts the pupils' battles component with an in-memory search in place of the API and an empty
 * stub in place of the list. A test hands its battles to the set-up, waits until the fixture is
 * stable so that the resource has loaded, and then reads the inputs that reached the stub and the
 * pagination. What is checked is therefore what the component passes down, not what the real list
 * draws.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { convertToParamMap } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it } from 'vitest';
import { CompetitionsComponent } from '#app/competitions/list/competitions.component';
import {
  type Competition,
  type CompetitionSearchFilter,
  CompetitionStatus,
} from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { DvPaginationComponent } from '#app/kit/dv/dv-pagination.component';
import { PupilBattlesComponent } from './pupil-battles.component';

/**
 * It has the selector of the real list, so the component's template binds to it unchanged.
 */
@Component({ selector: 'qlv-competitions', template: '' })
class ListStub {
  readonly competitions = input<readonly Competition[]>([]);
  readonly filter = input<unknown>();
  readonly autoScrollToId = input<unknown>();
}

/**
 * The search keeps a reference to `all` and slices it on each call, so a test can shorten the
 * array later and the next load sees fewer battles. Pages count from 0 here and hold ten: page 1
 * gives the items 10 to 19.
 */
function setUp(all: object[], query = {}) {
  const searchForUser = async (_filter: CompetitionSearchFilter, page = 0) => ({
    data: all.slice(page * 10, page * 10 + 10),
    total: all.length,
    page,
  });
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: CompetitionApi, useValue: { searchForUser } }],
  });
  // The swap must come before the component is created, because its template is compiled with the
  // imports it has then.
  TestBed.overrideComponent(PupilBattlesComponent, {
    remove: { imports: [CompetitionsComponent] },
    add: { imports: [ListStub] },
  });
  const fixture = TestBed.createComponent(PupilBattlesComponent);
  fixture.componentRef.setInput('query', convertToParamMap(query));
  // Looks the child up at each call, since the list and the pagination are rendered only once
  // battles have loaded.
  const part = <T>(type: new () => T) => fixture.debugElement.query(By.directive(type))?.componentInstance as T;
  return { fixture, part };
}

// With 21 battles there are three pages. Once 15 are left, page 3 is empty, so the component falls
// back to page 2, which holds the last five.
it('goes to the last page there is when the wanted one has been emptied', async () => {
  const all = Array.from({ length: 21 }, (_, id) => ({ id }));
  const { fixture, part } = setUp(all);
  await fixture.whenStable();
  all.length = 15;
  part(DvPaginationComponent).selectedIndexChange.emit(3);
  await fixture.whenStable();
  expect(part(ListStub).competitions()).toHaveLength(5);
  expect(part(DvPaginationComponent).selectedIndex()).toBe(2);
});

// A start of 5 ms after the epoch is long past, so the exception for battles that have yet to
// begin can't apply, and `hideResults` alone decides.
it.each([
  ['0', true],
  ['1', false],
])('follows a link into a running battle whose results are hidden: %s', async (hideResults, isOpen) => {
  const { fixture, part } = setUp([{ id: 7, startTs: 5, hideResults }], {
    filter: CompetitionStatus.Active,
    open: 7,
    openStartTs: 5,
  });
  await fixture.whenStable();
  expect(part(ListStub).competitions()[0].openResults).toBe(isOpen);
});
