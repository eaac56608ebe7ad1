/*
 * Turns table rows or the results of a session into CSV files, and turns what goes wrong on the
 * way into errors with translated messages. A table's settings are checked first, then saved, and
 * only then is the download logged. A session is fetched by its id, its pupils become rows of
 * fixed columns, and these go through the same saving step. The service keeps no state between
 * downloads.
 */
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { SessionResults } from '#app/core/domain/session-record';
import { SessionService } from '#app/core/domain/session.service';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { CsvExport } from '#app/core/platform/csv-export';
import type { CsvDownloadSettings } from '#app/kit/dialogs/frame/csv-download-settings';

/** A failure whose message is translated and made for the user. */
export class SessionDownloadError extends Error {
  /**
   * Replaces the inherited "Error" as the name. Callers tell this class by `instanceof` and may
   * show its message as it is.
   */
  override readonly name = 'SessionDownloadError';
}

/** A pupil of a session as the server reports it. */
interface SessionPupil {
  id?: number;
  first_name?: string;
  last_name?: string;
  mathsBand?: string;
  pastoralBand?: string;
  yeargroup?: string | number;
  games_played?: number;
  /** Milliseconds. */
  avg_time_correct?: number;
  total_correct_answers?: number;
  total_answers?: number;
}

/**
 * Keys are the columns of the file and values the translation keys of their headings. The order
 * here is the order in the file, and `sessionRow` must fill each key.
 */
const sessionColumns = {
  id: 'COMMON.id',
  firstName: 'COMMON.firstName',
  lastName: 'COMMON.lastName',
  mathsBand: 'COMMON.mathsBand',
  pastoralBand: 'COMMON.pastoralBand',
  yeargroup: 'COMMON.yeargroup',
  gamesPlayed: 'manageQlvoOnlineSessions.gamesPlayed',
  completed: 'COMMON.completed',
  avgTimeCorrect: 'manageQlvoOnlineSessions.avgSpeed',
  totalCorrectAnswers: 'manageQlvoOnlineSessions.noOfCorrect',
  accuracy: 'manageQlvoOnlineSessions.accuracyPercent',
} as const;

/**
 * Missing texts become empty and missing counts 0. Both divisions are guarded, since a session
 * without games or a pupil without answers would otherwise give NaN or Infinity. With 3 of 4 games
 * played, `completed` is "75 %"; 7 right answers out of 9 give an accuracy of "78".
 */
export function sessionRow(
  pupil: SessionPupil,
  gamesOfSession = 0,
): Record<keyof typeof sessionColumns, string | number> {
  const played = pupil.games_played ?? 0;
  const correct = pupil.total_correct_answers ?? 0;
  return {
    id: pupil.id ?? '',
    firstName: pupil.first_name ?? '',
    lastName: pupil.last_name ?? '',
    mathsBand: pupil.mathsBand ?? '',
    pastoralBand: pupil.pastoralBand ?? '',
    yeargroup: pupil.yeargroup ?? '',
    gamesPlayed: `${played} / ${gamesOfSession}`,
    completed: gamesOfSession ? `${Math.round((played / gamesOfSession) * 100)} %` : '',
    avgTimeCorrect: pupil.avg_time_correct ? (pupil.avg_time_correct / 1000).toFixed(2) : '0',
    totalCorrectAnswers: correct,
    accuracy: pupil.total_answers ? String(Math.round((correct / pupil.total_answers) * 100)) : '0',
  };
}

/** Saves tables as CSV files and records whose data left the system. */
@Service()
export class SessionDownloadService {
  private readonly translate = inject(TranslateService);
  private readonly sessions = inject(SessionService);
  private readonly csv = inject(CsvExport);
  private readonly log = inject(LogApi);

  /**
   * Problems reject as `SessionDownloadError`.
   * @returns whether a file was saved: none is while the table is empty or loading
   */
  async download(settings: CsvDownloadSettings, empty?: boolean, loading?: boolean): Promise<boolean> {
    // Comes before the checks, so a table that is still loading returns false instead of failing
    // with "noData".
    if (empty || loading) return false;
    const { data, cols, title, titleT8nParams, logTeacherAction } = settings;
    if (!data?.length) throw this.error('noData');
    if (!cols?.length) throw this.error('missingColumnConfig');
    if (!settings.colsDisplayNames?.length) settings.colsDisplayNames = [...cols];
    const headers = settings.colsDisplayNames;
    // Headings belong to columns by position, so one too few or too many would leave the two lists
    // out of step.
    if (cols.length !== headers.length) {
      throw this.error('columnMismatch', { colsCount: cols.length, displayNamesCount: headers.length });
    }
    // Must be awaited before logging: a failed save throws here, and then no download is recorded.
    await this.save(data, title ? this.translate.instant(title, titleT8nParams) : '', cols, headers);
    if (logTeacherAction?.category && logTeacherAction.userIds.length) {
      this.log.noteDownload(logTeacherAction.category, logTeacherAction.userIds);
    }
    return true;
  }

  private async results(sessionId: number): Promise<SessionResults> {
    // A stream that ends without a value gives null and so "sessionNotFound". Without the default,
    // `firstValueFrom` would reject and the user would read "fetchFailed".
    const results = await firstValueFrom(this.sessions.getSessionResults$(sessionId), { defaultValue: null }).catch(
      (cause: unknown) => {
        // An error that already has a message for the user passes unchanged. Others are wrapped
        // and kept as the cause.
        throw cause instanceof SessionDownloadError ? cause : this.error('fetchFailed', { sessionId }, cause);
      },
    );
    if (!results) throw this.error('sessionNotFound', { sessionId });
    return results;
  }

  /**
   * Both kinds of download save through here, so a failed file gives the same error for each.
   */
  private async save(
    rows: readonly object[],
    fileName: string,
    columns: readonly string[],
    headers: readonly string[],
  ): Promise<void> {
    try {
      await this.csv.downloadCsv(rows, fileName, columns, headers);
    } catch (cause) {
      throw this.error('csvGenerationFailed', undefined, cause);
    }
  }

  /**
   * The message is translated at this moment and doesn't follow a later change of language.
   */
  private error(name: string, params?: object, cause?: unknown): SessionDownloadError {
    return new SessionDownloadError(this.text(name, params), { cause });
  }

  private text(name: string, params?: object): string {
    return this.translate.instant(`SESSION_DOWNLOAD.errors.${name}`, params);
  }

  // No screen asks for what follows yet

  async downloadBySessionId(sessionId: number): Promise<void> {
    // Written as a negation so that NaN is refused too; `sessionId <= 0` would let it through.
    if (!(sessionId > 0)) throw this.error('invalidSessionId', { sessionId });
    const results = await this.results(sessionId);
    // The key of each entry serves as the id unless the pupil has an `id` of its own, which wins
    // because it is spread last.
    const pupils = Object.entries(results.users ?? {}).map(([id, pupil]) => ({ id: Number(id), ...pupil }));
    if (!pupils.length) throw this.error('noUserData', { sessionId });
    // A count that is missing or no number becomes 0, which leaves `completed` empty.
    const rows = pupils.map((pupil) => sessionRow(pupil, Number(results.count) || 0));
    const headers = Object.values(sessionColumns).map((key): string => this.translate.instant(key));
    // Columns and headings come from the same object, so their order and number agree.
    await this.save(rows, this.translate.instant('COMMON.sessions'), Object.keys(sessionColumns), headers);
  }
}
