/*
 * Turns a stored event into the form that edits it, and the form's value back into an event to
 * save. `initForm` spreads nested parts such as styles, slides, e-mails and leaderboards over flat
 * controls, and `eventToSave` gathers them again. The time zone is left empty at first, because
 * `findTimezone` needs the loaded list; it must be filled in before saving. Saving also needs the
 * stored event, both for what the form doesn't hold and to recognise dates and names that nobody
 * has changed.
 */
import { FormBuilder, Validators } from '@angular/forms';
import { DateFactory } from '#app/core/display/date-factory';
import type { TimezoneRecord } from '#app/core/net/endpoints/timezone-record';
import type { ViruEvent, ViruLeaderboardSetting } from '#app/core/net/endpoints/tournament/viru-records';
import { dateFormat, defaultTimezone } from '#app/events/event-times';
import type { Choice } from '#app/kit/state/untouched-values';
import { initInfo, initPosters } from './event-files';
import { getOrgIdsAsArray } from './event-locations';

/** An event in the builder. A new event has no id, and most other fields are missing too. */
export type BuilderEvent = Partial<Omit<ViruEvent, 'id'>> & { id: number | null; state: number };

/**
 * `required` accepts a text of blanks, so the pattern also asks for at least one other character.
 */
const filled = [Validators.required, Validators.pattern(/\S/)];
/** How many minutes of play a daily limit can allow. */
export const dailyMinutes = { least: 1, most: 999 };
/**
 * Used for an event without times, and again if a time is empty on saving. There are no seconds,
 * since `eventToSave` adds them: '07:30' is sent as '07:30:00'.
 */
const dailyWindow = { start: '07:30', end: '19:30' };

/** Fields that are chosen together. The places that belong to `competitionType` aren't part of the form. */
export const eventChoices: readonly Choice<EventFormValue>[] = [
  ['start', 'end'],
  ['timezoneFull', 'timezone'],
  ['restrictedTimes', 'startTime', 'endTime'],
  ['dailyLimitSetting', 'dailyLimitMinutes'],
];

/**
 * Maps each name in the stored filter text to its control. The order here is the order in the
 * saved text. `initForm` reads the same names on its own, so a new filter has to be added in both
 * places.
 */
const filterControls = {
  region: 'filterRegion',
  nearby: 'filterNearby',
  lea: 'filterLea',
  schoolType: 'filterTypeOfSchool',
  country: 'filterCountry',
  ukSubCountry: 'filterUkSubCountry',
  ukSubRegion: 'filterUkSubRegion',
} as const;

/**
 * The saved list has one entry for each of these types, in this order, whether or not the event
 * had one before.
 */
const leaderboardControls = [
  ['region', 'leaderboardRegional'],
  ['school', 'leaderboardSchool'],
  ['class', 'leaderboardClass'],
  ['pupil', 'leaderboardPupil'],
  ['country', 'leaderboardCountry'],
  ['ukSubCountry', 'leaderboardUkSubCountry'],
  ['ukSubRegion', 'leaderboardUkSubRegion'],
] as const;

/**
 * A missing date, or 0, gives an empty text, which `required` then rejects. `buildDates` uses the
 * same function to tell whether a date was changed.
 */
const dateText = (seconds: number | undefined) => (seconds ? DateFactory.unix(seconds).format(dateFormat) : '');
const leaderboardOf = (viru: BuilderEvent, type: ViruLeaderboardSetting['type']) =>
  viru.leaderboards?.find((entry) => entry.type === type);

/** Finds the event's time zone. Its name counts most, since many zones share an abbreviation and an offset. */
export function findTimezone(viru: BuilderEvent, zones: readonly TimezoneRecord[]): TimezoneRecord | null {
  // Each rule searches the whole list before the next one is tried, so a zone listed under its own
  // name wins over an entry that merely includes it in `utc`. 'Europe/Jersey' can thus be found
  // under 'Europe/London'. The third rule compares minutes: an offset of 5.5 hours matches a
  // stored 330. A new event has none of these values and gets the default.
  return (
    zones.find(({ value }) => value === viru.tzLocation) ??
    zones.find(({ utc }) => viru.tzLocation && utc.includes(viru.tzLocation)) ??
    // The stored offset is the zone's own only if the browser that saved it was at UTC: see `buildDates`.
    zones.find(({ abbr, offset }) => abbr === viru.timezone && offset * 60 === viru.timezoneOffset) ??
    defaultTimezone(zones)
  );
}

/**
 * Gives every control a value even if the event is new and nearly empty.
 */
export function initForm(viru: BuilderEvent) {
  // With `nonNullable`, a reset brings back the first value instead of null. Controls that may be
  // null say so in their own type.
  const builder = new FormBuilder().nonNullable;
  const { styles, slides, emails } = viru;
  // Without a text there are no filters, and every box starts unticked.
  const filters = typeof viru.schoolFilters === 'string' ? viru.schoolFilters.split(',') : [];
  // `unset` applies only where nothing is stored; a stored false stays false. A new event
  // therefore starts with the school, class and pupil leaderboards on and the others off.
  const shown = (type: ViruLeaderboardSetting['type'], unset = false) => leaderboardOf(viru, type)?.enabled ?? unset;
  const regional = leaderboardOf(viru, 'region');
  // An array given to `group` is read as a value followed by its validators, so values that are
  // arrays themselves, such as the posters, need `builder.control`. Where `||` is used, an empty
  // or zero value also gets the default: a class size of 0 becomes 10. With `??`, a stored 0 or
  // empty text is kept.
  return builder.group({
    name: [viru.name ?? '', filled],
    slug: [viru.slug ?? '', filled],
    population: viru.population ?? '',

    start: [dateText(viru.start), Validators.required],
    end: [dateText(viru.end), Validators.required],
    timezoneFull: builder.control<TimezoneRecord | null>(null, Validators.required),
    timezone: viru.timezone ?? '',
    restrictedTimes: !!viru.restrictedTimes,
    startTime: [viru.startTime ?? dailyWindow.start, Validators.required],
    endTime: [viru.endTime ?? dailyWindow.end, Validators.required],
    dailyLimitSetting: !!viru.dailyLimitSetting,
    dailyLimitMinutes: [
      viru.dailyLimitMinutes ?? null,
      [Validators.required, Validators.min(dailyMinutes.least), Validators.max(dailyMinutes.most)],
    ],

    competitionType: builder.control(viru.competitionType ?? null),
    orgIds: viru.orgIds?.join(',') ?? '',

    showSchoolResults: viru.showSchoolResults ?? true,
    minClassSize: viru.minClassSize || 10,
    filterRegion: filters.includes('region'),
    filterNearby: filters.includes('nearby'),
    filterLea: filters.includes('lea'),
    filterTypeOfSchool: filters.includes('schoolType'),
    filterCountry: filters.includes('country'),
    filterUkSubCountry: filters.includes('ukSubCountry'),
    filterUkSubRegion: filters.includes('ukSubRegion'),
    leaderboardRegional: shown('region'),
    leaderboardSchool: shown('school', true),
    leaderboardClass: shown('class', true),
    leaderboardPupil: shown('pupil', true),
    leaderboardCountry: shown('country'),
    leaderboardUkSubCountry: shown('ukSubCountry'),
    leaderboardUkSubRegion: shown('ukSubRegion'),
    regionName: regional?.name ?? '',
    regionsEnabled: builder.control<string | string[]>(regional?.regions ?? []),

    infoPage2: builder.group(initInfo(viru.infoPage2)),
    posters: builder.control(initPosters(viru.posters)),
    bannerImg: builder.control(viru.bannerImg ?? null),
    bgColor: styles?.bgColor ?? '',
    textColor: styles?.textColor ?? '',

    showPrizesSlide: !!slides?.showPrizesSlide,
    prizeSlideText:
      slides?.prizeSlideText ||
      'Top 3 Primary age and Secondary age classes (average number of correct answers per player) will receive:',
    prize1Text: slides?.prize1Text || '£100 AMAZON GIFT CARD',
    prize2Text: slides?.prize2Text || '£75 AMAZON GIFT CARD',
    prize3Text: slides?.prize3Text || '£50 AMAZON GIFT CARD',

    parentLetter: viru.parentLetter ?? '',
    pressRelease: viru.pressRelease ?? '',
    emailTitleExistingOrg: emails?.titleExistingOrg ?? '',
    emailBodyExistingOrg: emails?.bodyExistingOrg ?? '',
    emailTitleExpiredOrg: emails?.titleExpiredOrg ?? '',
    emailBodyExpiredOrg: emails?.bodyExpiredOrg ?? '',
  });
}

export type EventForm = ReturnType<typeof initForm>;
/**
 * The raw value includes disabled controls, which the plain `value` of a group leaves out. Locked
 * fields would otherwise be lost on saving.
 */
export type EventFormValue = ReturnType<EventForm['getRawValue']>;

/**
 * Removes blanks around a new text, which would otherwise be part of every address. A stored text stays as it is, since
 * it may be in print already.
 */
const trimmedIfNew = (text: string, before: string | undefined) => (text === before ? text : text.trim());

/**
 * Joins the names of the ticked filters: region and lea give 'region,lea', and none give an empty
 * text.
 */
function buildFilters(value: EventFormValue): string {
  return Object.entries(filterControls)
    .flatMap(([name, control]) => (value[control] ? [name] : []))
    .join(',');
}

function buildLeaderboards(stored: BuilderEvent, value: EventFormValue): ViruLeaderboardSetting[] {
  return leaderboardControls.map(([type, control]) => {
    // The stored entry comes first, so that the form's choice overrides it while other fields,
    // such as the name of a school leaderboard, survive. Without a stored entry, the spread adds
    // nothing.
    const entry = { ...leaderboardOf(stored, type), type, enabled: value[control] };
    if (type !== 'region') return entry;
    // Only the regional entry has texts in the form. Its `field` isn't among them, so a stored one
    // is kept and 'region' is only the fallback.
    return { ...entry, regions: value.regionsEnabled, field: entry.field ?? 'region', name: value.regionName };
  });
}

function buildSlides({ slides }: BuilderEvent, value: EventFormValue) {
  const { showPrizesSlide, prizeSlideText, prize1Text, prize2Text, prize3Text } = value;
  // Stored fields of the slides that the form doesn't know are carried along.
  return { ...slides, showPrizesSlide, prizeSlideText, prize1Text, prize2Text, prize3Text };
}

/**
 * Dates that nobody has changed are saved as they were stored: the form shows no seconds, and the stored offset depends
 * on the browser in which the dates were chosen.
 */
function buildDates(stored: BuilderEvent, value: EventFormValue, zone: TimezoneRecord) {
  // A text equal to what the stored date shows means no change, so the stored number is returned
  // with its seconds. Reading the text back would turn an end at 59 seconds into the full minute.
  const instant = (text: string, before: number | undefined) =>
    before && text === dateText(before) ? before : DateFactory.new(text, dateFormat).unix();
  // Each date is judged by itself: a new end leaves the start exact to the second.
  const [start, end] = [instant(value.start, stored.start), instant(value.end, stored.end)];
  const untouched = start === stored.start && end === stored.end && zone.value === stored.tzLocation;
  // The zone's hours become minutes, and the browser's own offset is added, which is negative east
  // of UTC. London at 0 hours, saved from a browser at UTC+1, gives 0 - 60 = -60.
  const timezoneOffset = untouched ? stored.timezoneOffset : zone.offset * 60 + new Date().getTimezoneOffset();
  return { start, end, timezoneOffset, tzLocation: zone.value };
}

export type EventToSave = ReturnType<typeof eventToSave>;

/**
 * The whole event as the service expects it. Fields that the form doesn't have are sent back unchanged.
 * @param value of a valid form, with its disabled controls
 */
export function eventToSave(stored: BuilderEvent, value: EventFormValue, competitionSubType: string[]) {
  // The form requires a zone, so it can be null only if the form isn't valid; `buildDates` would
  // then fail on reading its name.
  const { start, end, timezoneOffset, tzLocation } = buildDates(stored, value, value.timezoneFull!);
  const { styles } = stored;
  // The fields are listed one by one, so a new field reaches the service only if it is added here.
  // A new state comes in through `stored`, where the editor has already put it.
  return {
    id: stored.id,
    state: stored.state,
    name: trimmedIfNew(value.name, stored.name),
    population: value.population || stored.population,
    slug: trimmedIfNew(value.slug, stored.slug),
    bannerImg: value.bannerImg,
    styles: {
      textColor: value.textColor,
      borderColor: styles?.borderColor ?? '',
      bgColor: value.bgColor,
      resultsBarBgColor: styles?.resultsBarBgColor ?? '',
      resultsBarTextColor: styles?.resultsBarTextColor ?? '',
      buttonBgColor: styles?.buttonBgColor ?? '',
      buttonTextColor: styles?.buttonTextColor ?? '',
    },
    posters: value.posters,
    start,
    end,
    restrictedTimes: value.restrictedTimes,
    showSchoolResults: value.showSchoolResults,
    minClassSize: value.minClassSize,
    schoolFilters: buildFilters(value),
    leaderboards: buildLeaderboards(stored, value),
    startTime: `${value.startTime || dailyWindow.start}:00`,
    endTime: `${value.endTime || dailyWindow.end}:00`,
    dailyLimitSetting: value.dailyLimitSetting,
    dailyLimitMinutes: value.dailyLimitMinutes,
    timezone: value.timezone,
    timezoneOffset,
    tzLocation,
    competitionType: value.competitionType,
    competitionSubType,
    orgIds: getOrgIdsAsArray(value.orgIds),
    emails: {
      titleExistingOrg: value.emailTitleExistingOrg,
      bodyExistingOrg: value.emailBodyExistingOrg,
      titleExpiredOrg: value.emailTitleExpiredOrg,
      bodyExpiredOrg: value.emailBodyExpiredOrg,
    },
    infoPage2: value.infoPage2,
    infopage: stored.infopage ?? '',
    parentLetter: value.parentLetter,
    pressRelease: value.pressRelease,
    slides: buildSlides(stored, value),
  };
}
