/*
 * Runs `confirm` against a fake API that stores the correction and then rejects, as if the answer
 * had been lost. Three starting states lead to sending, to skipping what is done already, or to
 * refusing because the records differ from those seen.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { CertRecord } from '#app/core/net/endpoints/staff/certificate-records';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { CertConfirmationService } from './cert-confirmation.service';

const record = (id: number | null, level: number): CertRecord => ({ id, level, timestamp: level, studio_speed_ms: 1 });
const seen = [record(1, 3), record(2, 3)];
const correction = { deletedIds: [2], addedRecords: [record(null, 4)], modifiedRecords: [] };
/**
 * The added record has an id by now, so it can be recognised only by level, timestamp and speed.
 */
const done = [record(1, 3), record(9, 4)];

it.each<[string, CertRecord[], { sent: number; fails?: boolean }]>([
  ['is sent where nothing has changed, and known though its answer was lost', seen, { sent: 1 }],
  ['isn’t sent again where a colleague has made the same', done, { sent: 0 }],
  ['isn’t sent over another one, which has kept the other of two records', [record(2, 3)], { sent: 0, fails: true }],
])('a correction %s', async (_what, present, { sent, fails = false }) => {
  let stored = present;
  // Stores before it rejects, so that the next look at the records finds the correction applied
  // and `confirm` resolves despite the error.
  const confirmCertificateRecalc = vi.fn(() => {
    stored = done;
    return Promise.reject(new Error('Failed to confirm updates', { cause: { status: 0 } }));
  });
  const api = { getCertificateRecalcPreview: async () => ({ currentRecords: stored }), confirmCertificateRecalc };
  TestBed.configureTestingModule({ providers: [provideTranslateService(), { provide: AdminApi, useValue: api }] });
  const ended = TestBed.inject(CertConfirmationService).confirm(7, correction, seen);
  // No translations are loaded, so the message is the translation key itself.
  await (fails ? expect(ended).rejects.toThrow('changedMeanwhile') : ended);
  expect(confirmCertificateRecalc).toHaveBeenCalledTimes(sent);
});
