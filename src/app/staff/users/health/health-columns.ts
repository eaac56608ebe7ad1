/*
 * Defines the columns of the grids in a user's health report, with a list for each kind of row.
 * Small formatters at the top turn raw values into text, and cell styles mark what needs
 * attention. Times come in two forms: Unix seconds go straight to dateTime, while the times of
 * sessions and queue failures pass through unix first. Formatters change only what is shown, so
 * the grid still sorts by the raw values.
 */
import type { CellStyle, ColDef } from 'ag-grid-community';
import type {
  UserHealthDevice,
  UserHealthGame,
  UserHealthLogin,
  UserHealthQueueFailure,
  UserHealthReport,
  UserHealthSession,
} from '#app/core/net/endpoints/staff/user-health-report';
import { cellMarks } from '#app/staff/shown/cell-marks';
import { shortDate, shortDateTime } from '#app/staff/shown/staff-dates';
import { delayText, durationText, gameTypeLabel, levelOf } from './health-levels';

type Columns<Row> = ColDef<Row>[];

type Moment = { value?: string | number | null };
/** Unix seconds of a time that is given as a text or in milliseconds, as for sessions and queues. */
const unix = (value: string | number): number => new Date(value).getTime() / 1000;
/**
 * An absent time gives an empty cell. Both '2024-01-01T00:00:00Z' and 1704067200000 become
 * 1704067200 before they are formatted.
 */
const date = ({ value }: Moment): string => (value ? shortDate(unix(value)) : '');
const failureTime = ({ value }: Moment): string => (value ? shortDateTime(unix(value)) : '');
/**
 * Expects Unix seconds already. Sending them through unix would divide them by 1000 and show a day
 * in January 1970.
 */
const dateTime = ({ value }: { value?: number | null }): string => (value ? shortDateTime(value) : '');
/**
 * Turns milliseconds into seconds with one decimal, so 2340 shows as 2.3. Zero is a real value and
 * shows as 0.0, and only a missing one becomes a dash.
 */
const seconds = ({ value }: { value?: number | null }): string => (value == null ? '-' : (value / 1000).toFixed(1));

/**
 * Only these two levels have a mark. For another level the lookup gives undefined, and the cell
 * stays plain.
 */
const delayStyles: Partial<Record<string, CellStyle>> = { critical: cellMarks.critical, warning: cellMarks.warning };

/**
 * The newest game comes first until the user sorts by something else.
 */
export const gameColumns: Columns<UserHealthGame> = [
  { field: 'clientGameCreatedAt', headerName: 'Time', valueFormatter: dateTime, sort: 'desc', width: 160 },
  { field: 'gameType', headerName: 'Type', valueFormatter: ({ value }) => gameTypeLabel(value), width: 130 },
  {
    headerName: 'Duration',
    // Gives the grid seconds to sort by. If gameSeconds is 0 or missing, the length in minutes
    // stands in, so a length of 2 counts as 120. The text in the cell is made from the whole row
    // instead.
    valueGetter: ({ data }) => data && (data.gameSeconds || data.gameLength * 60),
    valueFormatter: ({ data }) => (data ? durationText(data) : ''),
    width: 110,
  },
  { field: 'correctCount', headerName: 'Correct', width: 100 },
  { field: 'wrongCount', headerName: 'Wrong', width: 100 },
  { field: 'avgTimeCorrect', headerName: 'Avg Correct (s)', valueFormatter: seconds, width: 160 },
  { field: 'avgTimeWrong', headerName: 'Avg Wrong (s)', valueFormatter: seconds, width: 160 },
  {
    field: 'offline',
    headerName: 'Offline',
    // Here and below, "text" keeps the grid from showing check boxes.
    cellDataType: 'text',
    valueFormatter: ({ value }) => (value ? 'YES' : ''),
    cellStyle: ({ value }) => (value ? cellMarks.offline : null),
    width: 100,
  },
  {
    field: 'submissionDelay',
    headerName: 'Delay',
    // The text and the mark are both worked out from the raw delay, so the style doesn't depend on
    // how the text is worded.
    valueFormatter: ({ value }) => delayText(value),
    cellStyle: ({ value }) => delayStyles[levelOf(value, 'delay')],
    width: 150,
  },
  { field: 'appType', headerName: 'App', width: 110 },
  { field: 'appVersion', headerName: 'Version', width: 120 },
  { field: 'ipAddress', headerName: 'IP', width: 140 },
  { field: 'osVersion', headerName: 'OS', width: 150 },
  // In this report competitions are those between schools, and battles those within one.
  {
    field: 'competitionNames',
    headerName: 'Competition*',
    headerTooltip: '* During competition window — may not have counted if daily limit was reached',
    cellStyle: ({ value }) => (value ? cellMarks.competition : null),
    width: 220,
  },
  {
    field: 'battleNames',
    headerName: 'Battle*',
    headerTooltip: '* During battle window — may not have counted if daily limit was reached',
    cellStyle: ({ value }) => (value ? cellMarks.battle : null),
    width: 220,
  },
];

export const sessionColumns: Columns<UserHealthSession> = [
  { field: 'bandName', headerName: 'Band' },
  { field: 'gameType', headerName: 'Type', width: 130 },
  { field: 'targetGames', headerName: 'Target', width: 110 },
  { field: 'gamesPlayed', headerName: 'Played', width: 110 },
  {
    field: 'shortfall',
    headerName: 'Shortfall',
    // The word repeats what the colour says, for those who can't tell the colours apart: 3 shows
    // as '3 [Critical]' and 0 as '0 [Complete]'. A value below zero counts as complete too.
    valueFormatter: ({ value }) => `${value} [${value > 0 ? 'Critical' : 'Complete'}]`,
    // The mark of offline games is the strongest.
    cellStyle: ({ value }) => (value > 0 ? cellMarks.offline : cellMarks.complete),
    width: 140,
  },
  {
    field: 'accuracy',
    headerName: 'Accuracy',
    // The value is a fraction, so 0.856 shows as 86%. An accuracy of 0 shows as 0%, not as a dash.
    valueFormatter: ({ value }) => (value == null ? '-' : `${Math.round(value * 100)}%`),
    width: 120,
  },
  { field: 'start', headerName: 'Start', valueFormatter: date, width: 120 },
  { field: 'end', headerName: 'End', valueFormatter: date, width: 120 },
  {
    field: 'outsideSchoolHours',
    headerName: 'Outside School Hrs',
    cellDataType: 'text',
    valueFormatter: ({ value }) => (value ? 'Yes' : ''),
    width: 180,
  },
  {
    field: 'isPaused',
    headerName: 'Paused',
    cellDataType: 'text',
    valueFormatter: ({ value }) => (value ? 'Yes [Paused]' : ''),
    cellStyle: ({ value }) => (value ? cellMarks.warning : null),
    width: 140,
  },
];

/**
 * The error takes the width that the other columns leave, but at least 260 pixels. A longer
 * message is cut off in the cell and can be read in full in the tooltip.
 */
export const queueColumns: Columns<UserHealthQueueFailure> = [
  { field: 'queueName', headerName: 'Queue', width: 140 },
  { field: 'jobId', headerName: 'Job ID', width: 130 },
  { field: 'errorMessage', headerName: 'Error', flex: 1, minWidth: 260, tooltipField: 'errorMessage' },
  { field: 'failedAt', headerName: 'Failed At', valueFormatter: failureTime, width: 160 },
  { field: 'attemptsMade', headerName: 'Attempts', width: 120 },
];

/**
 * Here lastUsed is in Unix seconds, unlike failedAt above, so it takes dateTime and not
 * failureTime.
 */
export const deviceColumns: Columns<UserHealthDevice> = [
  { field: 'appType', headerName: 'App' },
  { field: 'appVersion', headerName: 'Version' },
  { field: 'osVersion', headerName: 'OS' },
  { field: 'ipAddress', headerName: 'IP' },
  { field: 'lastUsed', headerName: 'Last Used', valueFormatter: dateTime },
  { field: 'gameCount', headerName: 'Games', width: 120 },
];

export const loginColumns: Columns<UserHealthLogin> = [
  { field: 'appType', headerName: 'App', width: 120 },
  { field: 'deviceType', headerName: 'Device', width: 130 },
  { field: 'deviceVersion', headerName: 'Device Version', width: 160 },
  { field: 'osVersion', headerName: 'OS', width: 150 },
  { field: 'ipAddress', headerName: 'IP', width: 150 },
  { field: 'lastUsed', headerName: 'Last Login', valueFormatter: dateTime, width: 160 },
  { field: 'loginCount', headerName: 'Logins', width: 110 },
  { field: 'lastTerminatedBy', headerName: 'Terminated By', width: 160 },
];

/**
 * The history can be missing from a report, so the row type is taken from its non-null form. The
 * latest level stands at the top.
 */
export const levelUpColumns: Columns<NonNullable<UserHealthReport['levelUpHistory']>[number]> = [
  { field: 'timestamp', headerName: 'Date', valueFormatter: dateTime, sort: 'desc' },
  { field: 'level', headerName: 'Level' },
  { field: 'studioSpeedMs', headerName: 'Studio Speed (ms)' },
];
