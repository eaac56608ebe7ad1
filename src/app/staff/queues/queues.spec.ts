/*
 * Checks the queue figures, the cutting of text at matches, the panel of one queue and the list of
 * kept failures. The first two are tables of arguments and results. The component tests put mocks
 * in place of `AdminApi`, so each test decides what an answer says and when it comes. Those of the
 * panel work through visible text and buttons, while the list is tested without its template,
 * through its members.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { FailedQueueJob, PersistedFailure } from '#app/core/net/endpoints/staff/queue-records';
import { AdminQueueDetailComponent } from './detail/admin-queue-detail.component';
import { cutAtMatches } from './detail/marked-text.component';
import { PersistedFailuresComponent } from './persisted-failures.component';
import { syncStatusOf } from './queue-figures';

// Records whose jobs have left the queues don't help: 40 kept with 0 of 5 live jobs copied is
// still 'partial'. With no live jobs, 0 >= 0 makes it 'synced'.
it.each([
  [0, 0, 0, 'none'],
  [5, 0, 0, 'empty'],
  [5, 3, 3, 'partial'],
  [5, 40, 0, 'partial'],
  [5, 45, 5, 'synced'],
  [0, 4, 0, 'synced'],
])('%i live failures, %i kept, %i of them live: %s', (live, kept, copied, status) => {
  expect(syncStatusOf(live, kept, copied)).toBe(status);
});

// The search is literal and ignores case: "a.b" finds "A.B" but not "axb". Matches stand at the
// odd indexes, so a text that begins with one yields an empty first part. An empty search leaves
// the text whole.
it.each([
  ['a.b A.B axb', 'a.b', ['', 'a.b', ' ', 'A.B', ' axb']],
  ['<b>"&"</b>', '"&"', ['<b>', '"&"', '</b>']],
  ['plain', '', ['plain']],
])('%s cut at %s', (text, search, parts) => {
  expect(cutAtMatches(text, search)).toEqual(parts);
});

describe('the panel of a queue', () => {
  const job = (id: string): FailedQueueJob => ({ id, name: `job ${id}`, failedReason: 'Timed out', data: { id } });
  const admin = {
    getQueueFailedJobs: vi.fn(),
    removeQueueJobs: vi.fn(),
    retryQueueJobs: vi.fn(),
    searchQueueFailedJobs: vi.fn(),
  };
  const ask = vi.fn();
  const onRefresh = vi.fn();

  async function panel() {
    // The mocks are shared by the tests of this block. Resetting drops their calls and their
    // answers alike, so the answer for the first load must be set after this and before the
    // component is created.
    vi.resetAllMocks();
    admin.getQueueFailedJobs.mockImplementation(async (queue: string) => [job(`${queue}1`), job(`${queue}2`)]);
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AdminApi, useValue: admin },
        { provide: ConfirmationService, useValue: { ask } },
        { provide: MatIconRegistry, useClass: FakeMatIconRegistry },
      ],
    });
    const fixture = TestBed.createComponent(AdminQueueDetailComponent);
    // Calling it again with another id moves the same component to another queue, as the first
    // test needs.
    const show = async (id: string) => {
      fixture.componentRef.setInput('queue', { id, state: 'active' });
      await fixture.whenStable();
    };
    fixture.componentRef.setInput('onRefresh', onRefresh);
    await show('a');
    const element: HTMLElement = fixture.nativeElement;
    // Compares the whole trimmed text, so 'Remove' doesn't hit 'Remove matching', and takes the
    // first such button, which belongs to the first job. An icon's name is part of the text, as in
    // 'expand_more Show job data'. Without a match it throws.
    const press = (text: string) =>
      [...element.querySelectorAll('button')].find((button) => button.textContent?.trim() === text)!.click();
    return { fixture, element, show, press };
  }

  it('drops what comes late for another queue, but has the figures loaded again', async () => {
    const { fixture, element, show, press } = await panel();
    // Keeps the promise's `resolve`, so the test can end the removal after the panel has moved on
    // to queue b. A promise runs its executor at once, so `answer` is set before anything is
    // pressed.
    let answer!: (result: object) => void;
    admin.removeQueueJobs.mockReturnValue(new Promise((resolve) => (answer = resolve)));
    press('Remove');
    await show('b');
    answer({ removed: 0, failed: 1 });
    await fixture.whenStable();
    expect(element.textContent).not.toContain('Could not remove job');
    expect(element.textContent).toContain('job b1');

    admin.removeQueueJobs.mockResolvedValue({ removed: 1, failed: 0 });
    press('Remove');
    await fixture.whenStable();
    expect(element.textContent).not.toContain('job b1');
    expect(element.textContent).toContain('job b2');
    // Once in all, though two removals have ended: one that removed nothing and one that removed a
    // job.
    expect(onRefresh).toHaveBeenCalledOnce();
  });

  it('says what an action came to, and asks before it removes by a reason', async () => {
    const { fixture, element, press } = await panel();
    admin.retryQueueJobs.mockResolvedValue({ success: 0, failed: 1 });
    press('Retry');
    await fixture.whenStable();
    expect(element.textContent).toContain('Could not retry job');

    // Skips the first input whose placeholder begins with "Error" and takes the second.
    const [, field] = element.querySelectorAll('input[placeholder^=Error]') as NodeListOf<HTMLInputElement>;
    field!.value = 'e';
    // Setting `value` from code fires no event, so the component would not notice the text without
    // this.
    field!.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    ask.mockResolvedValue(false);
    press('Remove matching');
    await fixture.whenStable();
    expect(admin.removeQueueJobs).not.toHaveBeenCalled();
    ask.mockResolvedValue(true);
    // A call that fails altogether must end in the same summary as jobs that could not be removed,
    // and the typed reason must stay in its field.
    admin.removeQueueJobs.mockRejectedValue(new Error('down'));
    press('Remove matching');
    await fixture.whenStable();
    expect(element.querySelector('.result')?.textContent?.replace(/\s+/g, ' ')).toContain(
      'Remove complete — 0 removed, 1 failed (matched "e")',
    );
    expect(field!.value).toBe('e');
  });

  it('shows no job that has gone, whether its list had failed or a search covered it, and leaves open what was', async () => {
    const { fixture, element, press } = await panel();
    // The first reload fails and must leave the old jobs on show; the next one lists only a2.
    admin.getQueueFailedJobs.mockRejectedValueOnce(new Error('down')).mockResolvedValueOnce([job('a2')]);
    press('refresh');
    await fixture.whenStable();
    expect(element.textContent).toContain('job a1');
    // An opened job's button changes its text, so the second press finds the button of the next
    // job and both end up open.
    for (let opened = 0; opened < 2; opened++) {
      press('expand_more Show job data');
      await fixture.whenStable();
    }
    admin.removeQueueJobs.mockResolvedValue({ removed: 1, failed: 0 });
    press('Remove');
    await fixture.whenStable();
    expect(element.textContent).toContain('job a2');
    expect(element.textContent).not.toContain('job a1');
    expect(element.textContent).toContain('Hide job data');

    // The search finds a2 once and nothing afterwards. After the retry the queue's own list is
    // empty too, so closing the search must not bring a2 back.
    admin.searchQueueFailedJobs.mockResolvedValueOnce([job('a2')]).mockResolvedValue([]);
    const box = element.querySelector<HTMLInputElement>('.search input')!;
    box.value = 'x';
    box.dispatchEvent(new Event('input'));
    box.form!.requestSubmit();
    await fixture.whenStable();
    admin.retryQueueJobs.mockResolvedValue({ success: 1, failed: 0 });
    admin.getQueueFailedJobs.mockResolvedValue([]);
    press('Retry');
    await fixture.whenStable();
    press('close');
    await fixture.whenStable();
    expect(element.textContent).toContain('No failed jobs found');
  });

  it('leaves a search at Enter in the emptied box', async () => {
    const { fixture, element } = await panel();
    admin.searchQueueFailedJobs.mockResolvedValue([]);
    const box = element.querySelector<HTMLInputElement>('.search input')!;
    const type = async (text: string) => {
      box.value = text;
      box.dispatchEvent(new Event('input'));
      await fixture.whenStable();
    };
    await type('x');
    box.form!.requestSubmit();
    await fixture.whenStable();
    expect(element.textContent).toContain('No failed jobs match "x"');
    await type('');
    // A dispatched key event doesn't make the browser submit the form, so the component has to
    // handle this key itself.
    box.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    await fixture.whenStable();
    expect(element.textContent).toContain('job a1');
  });
});

// Twelve records at ten a page leave ids 10 and 11 on page 2. Each retry stays pending until its
// function in `ends` is called, which shows that the second starts before the first has ended.
it('re-runs several kept failures side by side, each once, and gives up a page that is emptied so', async () => {
  let kept = Array.from({ length: 12 }, (_, id) => ({ id, queueName: 'a', jobId: `${id}`, errorMessage: '' }));
  const ends: (() => void)[] = [];
  const admin = {
    getPersistedFailuresPaginated: async (_: unknown, limit: number, offset = 0) => ({
      data: kept.slice(offset, offset + limit),
      total: kept.length,
    }),
    getMysqlFailedJobCount: async () => ({ total: kept.length }),
    getLastBackfill: async () => ({}),
    retryPersistedFailure: vi.fn(
      (id: number) =>
        new Promise<void>((resolve) =>
          ends.push(() => {
            // The record goes only when its retry ends, so the total falls from 12 to 11 and then
            // to 10.
            kept = kept.filter((record) => record.id !== id);
            resolve();
          }),
        ),
    ),
  };
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: AdminApi, useValue: admin }],
  });
  // With an empty template no grid is drawn, so the test calls the members that the grid would
  // call.
  TestBed.overrideComponent(PersistedFailuresComponent, { set: { template: '', imports: [] } });
  const fixture = TestBed.createComponent(PersistedFailuresComponent);
  fixture.componentRef.setInput('queues', []);
  // Going through `unknown` stops the compiler from checking these members against the class, so a
  // renamed one fails only when the test runs.
  const list = fixture.componentInstance as unknown as {
    goToPage(page: number): void;
    paginationLabel(): string;
    persistedFailures(): PersistedFailure[];
    columnDefs: { onCellClicked?(click: { data: PersistedFailure }): void }[];
  };
  // Has the list read `kept` again whenever the component reports a change.
  fixture.componentInstance.changed.subscribe(() => fixture.componentInstance.reload());
  await fixture.whenStable();
  list.goToPage(2);
  await fixture.whenStable();
  expect(list.paginationLabel()).toBe('Showing 11–12 of 12');

  const [one, other] = list.persistedFailures();
  // The first record is clicked twice while its retry is pending, and the second click must not
  // send it again.
  for (const data of [one!, one!, other!]) list.columnDefs.at(-1)!.onCellClicked!({ data });
  expect(admin.retryPersistedFailure.mock.calls).toEqual([[10], [11]]);
  for (const end of ends) end();
  // Page 2 would start at offset 10 of 10 records and be empty, so the list must fall back to page
  // 1. Polling allows for a reload that comes some time after the retries.
  await expect.poll(() => list.paginationLabel(), { timeout: 4000 }).toBe('Showing 1–10 of 10');
});
