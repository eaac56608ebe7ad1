/*
 * Checks what an `EventEditor` sends to the service after an event has been opened, changed and
 * saved. `editorOf` passes a stored record through the same cleaning as a response, opens an
 * editor on it and offers it the choices. `sentBy` saves with a sender that catches the event
 * instead of sending it. The tests compare that event with the record, so a field lost or altered
 * between opening and saving shows up.
 */
import { describe, expect, it } from 'vitest';
import { cleanCustomCompetitions, type Raw } from '#app/core/net/endpoints/tournament/viru-cleaning';
import { ViruState } from '#app/core/net/endpoints/tournament/viru-records';
import { type EditorChoices, EventEditor } from './event-editor';
import { initInfo, initPosters } from './event-files';
import { countOrgIds, getOrgIdsAsArray } from './event-locations';

/**
 * The offset is in hours, so 5.5 stands for 330 minutes. All zones share one abbreviation, so the
 * tests depend on their names.
 */
const zone = (value: string, offset = 0) => ({ value, abbr: 'GMT', offset, text: value, utc: [value] });
/**
 * The counts 7 and 2 go into the expected number of organisations below.
 */
const choices: EditorChoices = {
  zones: [zone('Africa/Abidjan'), zone('Europe/London'), zone('Asia/Kolkata', 5.5)],
  lists: { ukCountries: [{ region: 'Wales', count: 7 }], regions: [], countries: [{ region: 'Malta', count: 2 }] },
  emailSettings: {
    tmpl: { active: { title: 'Join', body: 'a' }, expired: { title: 'Return', body: 'e' } },
    shortcodes: [],
  },
};

/** As the service takes it, with all that a careless save would lose. */
const record = {
  id: 7,
  state: ViruState.Open,
  name: 'Cup',
  population: 'Wales',
  slug: 'cup',
  bannerImg: null,
  styles: {
    textColor: '',
    borderColor: 'red',
    bgColor: '#123',
    resultsBarBgColor: 'a',
    resultsBarTextColor: 'b',
    buttonBgColor: 'c',
    buttonTextColor: 'd',
  },
  posters: initPosters([{ lang: 'Welsh', tncs: { text: 'Telerau', url: 'terms.pdf' } }]),
  start: 1_800_000_000,
  end: 1_800_086_399,
  restrictedTimes: false,
  showSchoolResults: false,
  minClassSize: 4,
  schoolFilters: 'region,lea',
  leaderboards: [
    { type: 'region', enabled: true, regions: ['Gwent'], field: 'town', name: 'Towns' },
    { type: 'school', enabled: false, name: 'Ysgolion' },
    ...['class', 'pupil', 'country', 'ukSubCountry', 'ukSubRegion'].map((type) => ({ type, enabled: true })),
  ],
  startTime: '08:10:00',
  endTime: '17:00:00',
  dailyLimitSetting: false,
  dailyLimitMinutes: 0,
  timezone: 'GMT',
  timezoneOffset: -60,
  tzLocation: 'Europe/London',
  competitionType: 'ids',
  competitionSubType: ['uk:Wales', 'country:Malta', 'customLocation:Zone 1: North,51.5074,-0.1278,10'],
  orgIds: [28, 56],
  emails: { titleExistingOrg: 'Croeso', bodyExistingOrg: '', titleExpiredOrg: '', bodyExpiredOrg: '' },
  infoPage2: { ...initInfo(null), hidden: true },
  infopage: '<p>Info</p>',
  parentLetter: 'Dear parents',
  pressRelease: '',
  slides: { showPrizesSlide: false, prizeSlideText: 'Win', prize1Text: 'Drum', prize2Text: 'Harp', prize3Text: 'Bell' },
};

/**
 * `change` replaces top-level fields only; `files` keeps the unaltered record.
 */
function editorOf(change: Raw = {}, offered = choices) {
  // The service sends the letters within `files`.
  const [event] = cleanCustomCompetitions([{ ...record, files: record, ...change }]);
  // A custom location counts for 5 organisations, but only once this promise has settled.
  const editor = new EventEditor(event, () => Promise.resolve(5));
  // The form opens without a time zone, which is required, so the editor isn't valid until it has
  // been offered the zones.
  editor.offer(offered);
  return editor;
}

/**
 * Returns the event handed to the sender. If saving fails, the error goes on to the test.
 */
async function sentBy(editor: EventEditor, options?: Parameters<EventEditor['save']>[1]) {
  let sent: unknown;
  await editor.save(async (event) => (sent = event), options);
  return sent;
}

describe('the editor of an event', () => {
  it.each([
    ['with every list', choices],
    ['without the locations and the e-mail settings', { zones: choices.zones }],
  ])('saves an untouched event as it is stored, %s', async (_, offered) => {
    const editor = editorOf({}, offered);
    // The stored daily limit of 0 minutes is out of range, but its control is disabled while the
    // limit is off, so it isn't checked.
    expect(editor.valid()).toBe(true);
    // The end has 59 seconds that the form doesn't show, and the offset of -60 isn't London's own.
    // Both must come back from the stored event.
    expect(await sentBy(editor)).toEqual(record);
  });

  it('drops a location that the lists no longer hold, and counts the others with the ids', async () => {
    const editor = editorOf({ competitionSubType: ['uk:Atlantis', ...record.competitionSubType] });
    // Awaiting the save also lets the count around the custom location arrive before `orgCount` is
    // read.
    expect(await sentBy(editor)).toMatchObject({ competitionSubType: record.competitionSubType });
    // Those of Wales and Malta, those around the custom location, and the two ids.
    expect(editor.orgCount()).toBe(7 + 2 + 5 + 2);
    expect(editor.hasUnsavedChanges()).toBe(false);
    // The count is rough: it takes the empty place between two commas for an id.
    expect([countOrgIds('28,56,,102,'), getOrgIdsAsArray('28, 56,,102,')]).toEqual([4, [28, 56, 102]]);
    // Ids may also stand one to a line. The last line break is trimmed before counting, so it adds
    // no fourth id.
    const column = '28\n56\n102\n';
    expect([countOrgIds(column), getOrgIdsAsArray(column)]).toEqual([3, [28, 56, 102]]);
  });

  it('takes no blanks around a name into the addresses', async () => {
    // Only a draft has its names enabled, and disabled controls are never reported as incomplete.
    const editor = editorOf({ state: ViruState.Dev });
    editor.form.patchValue({ name: ' Cup ', slug: 'cup ' });
    expect(await sentBy(editor)).toMatchObject({ name: 'Cup', slug: 'cup' });
    // Blanks alone satisfy `Validators.required`; it is the pattern that rejects them.
    editor.form.patchValue({ slug: '  ' });
    expect(editor.incomplete()).toBe('Names');
  });

  it('is not saved while the event ends before it starts', () => {
    const editor = editorOf();
    // The same moment counts as too early as well, since the end must be after the start.
    editor.form.patchValue({ end: editor.value().start });
    expect([editor.valid(), editor.incomplete()]).toEqual([false, 'Dates']);
  });

  it('keeps a zone that the list holds only under another name', async () => {
    // The zone is found through its `utc` names, yet the event must keep its own name. With that
    // unchanged, the stored offset stays too.
    const zones = [{ ...zone('Europe/London'), utc: ['Europe/London', 'Europe/Jersey'] }];
    const editor = editorOf({ tzLocation: 'Europe/Jersey' }, { zones });
    expect(await sentBy(editor)).toMatchObject({ tzLocation: 'Europe/Jersey', timezoneOffset: -60 });
  });

  it('gives a chosen zone its offset from the browser', async () => {
    const editor = editorOf();
    editor.form.patchValue({ timezoneFull: choices.zones![2] });
    // Kolkata's 5.5 hours are 330 minutes. A browser at UTC+1 adds -60, which makes 270.
    const timezoneOffset = 330 + new Date().getTimezoneOffset();
    expect(await sentBy(editor)).toMatchObject({ tzLocation: 'Asia/Kolkata', timezoneOffset });
  });

  it('checks the daily minutes only while the limit is on', () => {
    const editor = editorOf();
    // Turning the limit on enables the minutes, and the stored 0 is below the least value of 1.
    editor.form.patchValue({ dailyLimitSetting: true });
    expect([editor.valid(), editor.incomplete()]).toEqual([false, 'Dates']);
    editor.form.patchValue({ dailyLimitMinutes: 999 });
    expect(editor.valid()).toBe(true);
  });

  it('stays a draft when the release fails, and locks the names when it succeeds', async () => {
    const editor = editorOf({ state: ViruState.Dev });
    // The sender rejects, so the editor never reaches the step that takes on the new state.
    await expect(editor.save(() => Promise.reject(new Error('down')), { state: ViruState.Open })).rejects.toThrow();
    expect([editor.stored().state, editor.form.controls.name.enabled]).toEqual([ViruState.Dev, true]);
    await sentBy(editor, { state: ViruState.Open });
    expect([editor.stored().state, editor.form.controls.name.enabled]).toEqual([ViruState.Open, false]);
  });

  it('keeps what a colleague has changed since it was opened', async () => {
    const theirs = {
      ...record,
      infopage: '<p>New</p>',
      minClassSize: 6,
      end: record.end + 86_400,
      competitionSubType: ['uk:Wales'],
      emails: { ...record.emails, titleExpiredOrg: 'Dewch' },
      leaderboards: record.leaderboards.map((entry) => ({ ...entry, enabled: true })),
    };
    // Reads `theirs` anew at each call, so the later change to it reaches the second save.
    const latestOf = async () => cleanCustomCompetitions([{ ...theirs, files: theirs }])[0];
    const editor = editorOf();
    // Both sides change `minClassSize`. The value entered here, 8, must win over the colleague's
    // 6.
    editor.form.patchValue({ parentLetter: 'Annwyl rieni', minClassSize: 8 });
    const own = { parentLetter: 'Annwyl rieni', minClassSize: 8 };
    expect(await sentBy(editor, { latestOf })).toEqual({ ...theirs, ...own });

    // What was saved here is no longer a change: next time, the colleague's counts.
    theirs.minClassSize = 9;
    // The first save took over the colleague's places, so only Malta is left to select.
    // `selectRegion` doesn't set the flag for unsaved changes, so the test does.
    editor.locations.selectRegion(editor.locations.unselected()[0], true);
    editor.hasUnsavedChanges.set(true);
    const places = ['uk:Wales', 'country:Malta'];
    expect(await sentBy(editor, { latestOf })).toMatchObject({ minClassSize: 9, competitionSubType: places });
  });

  it('begins with the default e-mails where there are none, and rebuilds one without the other', () => {
    expect(editorOf({ emails: null }).value()).toMatchObject({
      emailTitleExistingOrg: 'Join',
      emailBodyExpiredOrg: 'e',
    });
    const editor = editorOf();
    // Replaces the title and body of this one kind; the stored title of the other stays.
    editor.loadDefaultEmailTmpl('expired');
    expect(editor.value()).toMatchObject({ emailTitleExistingOrg: 'Croeso', emailTitleExpiredOrg: 'Return' });
  });
});
