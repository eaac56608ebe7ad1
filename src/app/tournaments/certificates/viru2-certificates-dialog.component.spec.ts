/*
 * Tests the dialog that downloads a pack of certificates, and the function that picks the rows for
 * certificates. The dialog runs on a fake clock: `download` opens it, presses the button and
 * leaves it waiting for an unfinished pack. Each test then changes what the service answers and
 * moves the clock on. The function needs no Angular and is tested on plain rows.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { MatSnackBar } from '@angular/material/snack-bar';
import { provideTranslateService } from '@ngx-translate/core';
import { TeacherActionsLogService } from '#app/core/net/endpoints/log/teacher-actions-log.service';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { AppStore } from '#app/core/state/app.store';
import type { RankedRow } from '#app/tournaments/data/leaderboard-records';
import { Viru2Service } from '#app/tournaments/data/viru2.service';
import { awardeesOf } from './awardees';
import { Viru2CertificatesDialogComponent } from './viru2-certificates-dialog.component';

describe('the certificate pack', () => {
  const building = { enqueued: true, complete: false, url: null, count: 4 };
  // The query after the path has a dot as well. An extension taken from the whole address would be
  // 'b' instead of 'zip'.
  const complete = { ...building, complete: true, url: 'https://files.example/pack.zip?signature=a.b' };
  const status = vi.fn();
  const rebuild = vi.fn();
  const save = vi.fn();

  // The fake clock would otherwise stay on for the tests that follow, even after a failure.
  afterEach(() => vi.useRealTimers());

  async function download() {
    vi.useFakeTimers();
    // The tests share these mocks, so calls and answers of the former test are dropped. From here
    // on, every question finds the pack unfinished until a test sets another answer.
    status.mockReset().mockResolvedValue(building);
    save.mockReset();
    const service = {
      getCertificatePackStatus: status,
      regenerateOrgCertificatePack: rebuild,
      fetchCertificatePack: () => Promise.resolve(new Blob()),
    };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideTranslateService(),
        { provide: MAT_DIALOG_DATA, useValue: { viru: { id: 1, name: 'Cup' }, showAllOrSelectedPanel: false } },
        { provide: Viru2Service, useValue: service },
        { provide: FileSaverService, useValue: { save } },
        { provide: MatSnackBar, useValue: { open: vi.fn() } },
        { provide: TeacherActionsLogService, useValue: { logCertificateDownload: vi.fn() } },
      ],
    });
    const fixture = TestBed.createComponent(Viru2CertificatesDialogComponent);
    const element = fixture.nativeElement as HTMLElement;
    // Pending rendering and promises get their turn here, so that the button exists when it is
    // looked up.
    await vi.advanceTimersByTimeAsync(100);
    element.querySelector<HTMLElement>('[matButton=filled]')!.click();
    return { fixture, element };
  }

  it('is asked for until it is ready, with a word on a long wait, and saved with the extension of its path', async () => {
    const { element } = await download();
    // A wait counts as long after eight seconds.
    await vi.advanceTimersByTimeAsync(7900);
    // The clock stands at 7.9 seconds after the click, just below the limit. The next step takes
    // it to 8.1, just above.
    expect(element.textContent).not.toContain('viruCertificates.takingLonger');
    await vi.advanceTimersByTimeAsync(200);
    expect(element.textContent).toContain('viruCertificates.takingLonger');
    status.mockResolvedValue(complete);
    // Two seconds are enough for the next question to come round, find the finished pack and have
    // it saved.
    await vi.advanceTimersByTimeAsync(2000);
    expect(save).toHaveBeenCalledExactlyOnceWith(expect.any(Blob), 'viruCertificates.packName.zip');
  });

  it('is built anew for staff also while a download waits for it', async () => {
    const { element } = await download();
    TestBed.inject(AppStore).adminOverride = true;
    rebuild.mockResolvedValue(building);
    // The dialog gets time to react to the override before the button is looked up.
    await vi.advanceTimersByTimeAsync(100);
    element.querySelector<HTMLElement>('[matButton=outlined]')!.click();
    await vi.advanceTimersByTimeAsync(2000);
    expect(rebuild).toHaveBeenCalledOnce();
    status.mockResolvedValue(complete);
    await vi.advanceTimersByTimeAsync(2000);
    // A single save shows that the rebuild neither ended the waiting download nor started a second
    // one.
    expect(save).toHaveBeenCalledOnce();
  });

  it('is neither asked for nor saved once the dialog is closed', async () => {
    const { fixture } = await download();
    // `mockClear` forgets the questions asked so far. The next one comes at about two seconds and
    // is answered a second later, so it is still open when the dialog is destroyed at 2.1 seconds.
    status.mockClear().mockImplementation(() => new Promise((answer) => setTimeout(answer, 1000, complete)));
    await vi.advanceTimersByTimeAsync(2100);
    fixture.destroy();
    // This is long enough for the late answer to arrive and for further questions, if there were
    // any.
    await vi.advanceTimersByTimeAsync(10_000);
    expect(status).toHaveBeenCalledOnce();
    expect(save).not.toHaveBeenCalled();
  });
});

describe('awardeesOf', () => {
  it('gives game names to pupils only, and leaves the rows as they are', () => {
    // The second row has no award and drops out. The third has no `userId`, so it keeps its `name`
    // even when game names are asked for. Its position stays 3, as the remaining rows aren't
    // numbered anew.
    const rows = [
      { position: 1, award: true, userId: 5, name: 'Ada Quill', name2: 'Zed', nameString: 'Ada Quill' },
      { position: 2, award: false, name: 'Other School' },
      { position: 3, award: true, name: 'Larkhill' },
    ] as RankedRow[];
    expect(awardeesOf(rows, 'vorl', false)).toMatchObject([
      { positionText: '1st', nameString: 'Zed' },
      { positionText: '3rd', nameString: 'Larkhill' },
    ]);
    // The result is made of new objects, so the row that went in still has its old text.
    expect(rows[0].nameString).toBe('Ada Quill');
  });
});
